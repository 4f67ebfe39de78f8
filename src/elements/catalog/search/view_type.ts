/** How the shop page shows its products. */
export type ViewType = 'tiles' | 'list';

export const VIEW_TYPES: readonly ViewType[] = ['tiles', 'list'];

/** Where the shopper's choice is kept. */
export const VIEW_TYPE_KEY = 'defaultViewType';

export function readViewType(text: string | null | undefined): ViewType | undefined {
  return VIEW_TYPES.find(type => type === text);
}
