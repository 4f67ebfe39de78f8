/** Copies a server's record onto a model, except fields that carry the name of something the model derives itself. */
export function copyRecord(record: object, model: object): void {
  for (const [field, value] of Object.entries(record)) {
    if (!(field in model)) Reflect.set(model, field, value);
  }
}
