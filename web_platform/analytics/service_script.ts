/** Adds a script element to the end of the document's head, from an address or with its text. */
export function appendScript(id: string, { src, text }: { src?: string; text?: string }): void {
  const script = document.createElement('script');
  script.id = id;
  if (src) {
    script.async = true;
    script.src = src;
  }
  if (text) script.text = text;
  document.head.append(script);
}
