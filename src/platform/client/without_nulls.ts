/** The server writes null where it has nothing. Our records leave such a field out, and whoever reads one gives it its default. */
export function withoutNulls<Data>(data: Data): Data {
  if (typeof data !== 'object' || data === null) return data;
  if (Array.isArray(data)) return data.map(withoutNulls) as Data;
  const fields = Object.entries(data).filter(([, value]) => value !== null);
  return Object.fromEntries(fields.map(([name, value]) => [name, withoutNulls<unknown>(value)])) as Data;
}
