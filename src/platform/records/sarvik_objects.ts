/**
 * The global `SarvikObjects`: the data objects for scripts that don't import them. Each of its classes declares
 * itself here and has an `install…()` of its own, so that a script carries no more than it needs.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the modules that attach members
export interface SarvikObjects {}

declare global {
  interface Window {
    SarvikObjects?: SarvikObjects;
  }
}

/** The global of this window, made on first use. */
export function sarvikObjects(): SarvikObjects {
  return (window.SarvikObjects ??= {});
}
