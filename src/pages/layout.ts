/** The html around the widget host's pages. */

export interface Layout {
  title: string;
  viewport?: string;
  head?: string[];
  body: { id?: string; class?: string; content?: string[] };
}

const VIEWPORT = 'initial-scale=1, maximum-scale=2, user-scalable=yes, width=device-width';

export function layout({ title, viewport = VIEWPORT, head = [], body }: Layout): string {
  const attributes = { id: body.id, class: body.class };
  return `<!doctype html>
<html lang="en">
<head>
${lines([`<meta charset="utf-8">`, `<meta name="viewport" content="${viewport}">`, `<title>${escapeText(title)}</title>`, ...head])}
</head>
${tag('body', attributes)}
${lines(body.content ?? [])}
</body>
</html>
`;
}

/** A script by its address; none when the address is empty. `defer` runs it after the page is parsed, in order. */
export function script(src: string, attributes: { async?: true; defer?: true; crossorigin?: string } = {}): string {
  return src && `${tag('script', { src, ...attributes })}</script>`;
}

export function inlineScript(text: string, attributes: Record<`data-${string}`, string> & { type?: 'module' } = {}): string {
  return text && `${tag('script', attributes)}${text.trim()}</script>`;
}

/** A small one, without which nothing could be drawn. */
export function inlineStyles(text: string): string {
  return `${tag('style', {})}${text.trim()}</style>`;
}

export function styleSheet(href: string): string {
  return tag('link', { rel: 'stylesheet', href });
}

/** Fetches a module and what it imports before anybody asks for it. */
export function preloadModule(href: string): string {
  return tag('link', { rel: 'modulepreload', href });
}

/** Fetches a classic script that another one will ask for. */
export function preloadScript(href: string): string {
  return tag('link', { rel: 'preload', as: 'script', href });
}

function tag(name: string, attributes: Record<string, string | true | undefined>): string {
  const written = Object.entries(attributes)
    .filter(([, value]) => value)
    .map(([key, value]) => (value === true ? ` ${key}` : ` ${key}="${escapeText(String(value))}"`));
  return `<${name}${written.join('')}>`;
}

function escapeText(text: string): string {
  return text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`);
}

function lines(parts: string[]): string {
  return parts.filter(Boolean).join('\n');
}
