// @ts-check
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

/** Imports go one way: platform, then what all front ends share, then elements and widgets, then page modules and `app/`. */
const order = [
  { files: ['web_platform/*/**/*.ts'], never: ['**/scripts/**', '**/app/**'] },
  { files: ['scripts/common/**/*.ts'], never: ['**/widget_elements/**', '**/widgets/**', '**/app/**'] },
  { files: ['scripts/widget_elements/**/*.ts'], never: ['**/widgets/**', '**/app/**'] },
  { files: ['scripts/widgets/**/*.ts'], never: ['**/widget_elements/**', '**/app/**', '@angular/*'] },
].map(({ files, never }) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: [{ group: never, message: 'Imports go one way, see DEVELOPERS.md.' }] }] },
}));

export default tseslint.config(
  { ignores: ['dist/', 'node_modules/', '.cache/', '.angular/', 'test-results/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic, angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'no-console': ['error', { allow: ['warn', 'error', 'debug'] }],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      '@angular-eslint/component-selector': ['error', { type: 'element', prefix: 'ov', style: 'kebab-case' }],
      '@angular-eslint/prefer-on-push-component-change-detection': 'off',
      // Inputs and outputs have the names that pages use, also those that a class can't have.
      '@angular-eslint/no-input-rename': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
    },
  },
  {
    files: ['scripts/**/*.html', 'app/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  { files: ['tools/**/*.ts', 'dev/**/*.ts', 'tests/**/*.ts'], rules: { 'no-console': 'off' } },
  ...order,
);
