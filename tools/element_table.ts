/** The elements that have a component. The table imports components, which only the Angular build can read; the address keeps them out of the tools' types. */
const table = new URL('../scripts/widget_elements/elements.ts', import.meta.url).href;
export const { ELEMENTS } = (await import(table)) as { ELEMENTS: Record<string, () => unknown> };
