/**
 * For inputs that take a record: a page sets the record as a property, or writes its JSON text into the attribute.
 *
 *     readonly data = input(undefined, { transform: fromJson<ModalData> });
 */
export function fromJson<Data>(value: Data | string | null | undefined): Data | undefined {
  if (typeof value !== 'string') return value ?? undefined;
  try {
    return (JSON.parse(value) as Data | null) ?? undefined;
  } catch {
    console.warn('An attribute of a custom element should hold JSON, but holds:', value);
    return undefined;
  }
}
