/** `grape_variety LIST` -> `Grape Variety List`, and `sku` -> `SKU`. */
export function titleCaseFilter(input: unknown): string | undefined {
  if (typeof input !== 'string' && typeof input !== 'number') return undefined;
  return String(input).replaceAll('_', ' ').split(' ').map(capitalizeWord).join(' ');
}

export function capitalizeWord(word: string): string {
  return word.toLowerCase() === 'sku' ? word.toUpperCase() : word.charAt(0).toUpperCase() + word.slice(1).toLowerCase();
}
