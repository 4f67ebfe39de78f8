// @ts-check
import { dirname, relative, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

const ROOT = fileURLToPath(new URL('..', import.meta.url));

/** Each may import itself and those before it. The pages belong to none. */
const LAYERS = [/^src\/platform\//, /^src\/common\//, /^src\/(elements|widgets)\//, /^src\/(modules\/[^/]+|app)\//];

/** @param {string} file */
function placeOf(file) {
  const path = relative(ROOT, file).replaceAll('\\', '/');
  const layer = LAYERS.findIndex(pattern => pattern.test(path));
  return { layer, folder: layer < 0 ? '' : /** @type {RegExpExecArray} */ (LAYERS[layer]?.exec(path))[0] };
}

/** @type {import('eslint').Rule.RuleModule} */
export const importsGoOneWay = {
  meta: { type: 'problem', schema: [], messages: { wrongWay: 'Imports go one way, see DEVELOPERS.md.' } },
  create(context) {
    const own = placeOf(context.filename);
    /** @param {{ source?: unknown }} node */
    const check = node => {
      const source = /** @type {import('estree').Literal | null | undefined} */ (node.source);
      if (own.layer < 0 || typeof source?.value !== 'string' || !source.value.startsWith('.')) return;
      const target = placeOf(resolve(dirname(context.filename), source.value));
      const areElementsAndWidgets = own.layer === 2 && target.layer === 2 && own.folder !== target.folder;
      if (target.layer > own.layer || areElementsAndWidgets) context.report({ node: source, messageId: 'wrongWay' });
    };
    return { ImportDeclaration: check, ImportExpression: check, ExportNamedDeclaration: check, ExportAllDeclaration: check };
  },
};
