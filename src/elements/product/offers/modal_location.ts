/** Where the address dialog opens. */
export const ModalLocation = { center: 0, underElement: 1 } as const;

/** Attributes bring the number as text; whatever else they hold means the centre. */
export function isUnderElement(location: unknown): boolean {
  return Number(location) === ModalLocation.underElement;
}
