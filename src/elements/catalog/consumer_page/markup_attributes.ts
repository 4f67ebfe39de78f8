/** Both attributes hold JSON in base64. Their writers differ: only a property's text is UTF-8. */

export interface MarkupAction {
  action: string;
  params: object | null;
}

export function decodeAction(text: string | null): MarkupAction {
  try {
    return JSON.parse(atob(text ?? '')) as MarkupAction;
  } catch (error) {
    console.error('Failed to decode ovAction', error);
    return { action: 'noAction', params: null };
  }
}

/** Nothing when the text holds no record; the page's other elements don't suffer from it. */
export function decodeAttribute(text: string | null): { attribute: string; value: unknown } | undefined {
  try {
    const characters = atob(text ?? '');
    const { attribute, value } = JSON.parse(fromUtf8(characters)) as { attribute: string; value: unknown };
    return { attribute, value };
  } catch (error) {
    console.error('Failed decoding data-ov-attribute', error);
    return undefined;
  }
}

function fromUtf8(characters: string): string {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(Uint8Array.from(characters, character => character.charCodeAt(0)));
  } catch (error) {
    console.error('Failed decoding data-ov-attribute', error);
    return characters;
  }
}
