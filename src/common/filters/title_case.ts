/** Whoever has written a name with small and capital letters meant each of them: "Domaine d'Hervey", "Château de la Tour". */
export const hasOwnCapitals = (text: string): boolean => text !== text.toLowerCase() && text !== text.toUpperCase();

/** `grape_variety` and `GRAPE VARIETY` -> `Grape Variety`, and `sku` -> `SKU`. */
export function titleCaseFilter(input: unknown): string | undefined {
  if (typeof input !== 'string' && typeof input !== 'number') return undefined;
  const text = String(input).replaceAll('_', ' ');
  return hasOwnCapitals(text) ? text : text.split(' ').map(capitalizeWord).join(' ');
}

export function capitalizeWord(word: string): string {
  return word.toLowerCase() === 'sku' ? word.toUpperCase() : word.charAt(0).toUpperCase() + word.slice(1).toLowerCase();
}
