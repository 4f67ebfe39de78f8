/** Where the running script came from. Only read while the script starts. */
export const PROVIDER_ORIGIN = new URL((document.currentScript as HTMLScriptElement).src).origin;
