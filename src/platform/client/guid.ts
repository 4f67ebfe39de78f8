declare global {
  interface Window {
    /** Names this page load to the server; shared by every script of the window. */
    ovGuid?: string;
  }
}

let ownGuid: string | undefined;

/** 36 characters in groups of 8-4-4-4-12. All 32 digits are random: no version or variant digit. */
export function generateGUID(): string {
  const blocks = crypto.getRandomValues(new Uint16Array(8));
  const digits = [...blocks].map(block => block.toString(16).padStart(4, '0')).join('');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}

/** The page's GUID, made by whichever script needs it first and written back if a page clears the global. */
export function getPageGuid(): string {
  return (ownGuid = window.ovGuid ||= ownGuid ?? generateGUID());
}

/** Under this name an order gives its request a guid of its own: sent again it has the same, so that the server knows both as one. */
export const ORDER_GUID = 'ov_order_guid';

/** Names a request to the server. Takes the order's name for it out of the parameters. */
export function requestGuid(parameters: Record<string, unknown>): string {
  const { [ORDER_GUID]: given } = parameters;
  delete parameters[ORDER_GUID];
  return typeof given === 'string' ? given : generateGUID();
}
