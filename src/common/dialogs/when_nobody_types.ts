/** Also the frames of others: a shopper may type his card there. */
const PLACES_TO_TYPE = 'input, textarea, select, iframe, [contenteditable]';
const LOOK_AGAIN_MS = 500;

/** For what opens unasked: it would take the keyboard. `own` is the frame that it opens in, which looks for itself. */
export async function whenNobodyTypes(own?: Element | null): Promise<void> {
  const isTyping = () => document.activeElement !== own && document.activeElement?.matches(PLACES_TO_TYPE);
  // On his way to another field, or while the page takes over from its sketch, the shopper has none for a moment.
  for (let wasTyping = true; wasTyping || isTyping();) {
    wasTyping = !!isTyping();
    await new Promise(resolve => setTimeout(resolve, LOOK_AGAIN_MS));
  }
}
