import { type PhoneInfo } from '../bridge/phone';

/** Opens a letter that ends with what support wants to know. */
export function mailAddress(to: string, store: string, version: string, phone?: PhoneInfo): string {
  const device = `Model: ${phone?.model ?? ''}, Platform: ${phone?.platform ?? ''}, Version: ${phone?.version ?? ''}, Manufacturer: ${phone?.manufacturer ?? ''}`;
  const body = `\r\n\r\n---> Do Not Delete:\r\n${store} v.${version},\r\n${device}\r\n<---`;
  return `mailto:${to}?subject=${encodeURIComponent(store)}&body=${encodeURIComponent(body)}`;
}
