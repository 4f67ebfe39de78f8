import { type ApiResponse } from '../../../web_platform/client/api_response';
import { isFramed } from '../../../web_platform/runtime/embedder';
import { findEmbedder } from '../../../web_platform/runtime/find_embedder';
import { firstContent, type HandOver, keepFirstAnswer } from '../../../web_platform/runtime/first_content';
import { callRemote } from '../../../web_platform/runtime/remote_calls';

/** A small file of its own that draws the answers, see tools/classic_scripts.ts. */
export interface PageSketch<Answers extends unknown[] = never[]> {
  /** Nothing when the answers hold more than it can draw. */
  show(view: HTMLElement, ...answers: Answers): HandOver | undefined;
  /** What the module draws when it has the same to show. */
  successor: string;
}

/** On a poor line the platform and the module fill it for seconds. So long the line belongs to the first content. */
const PATIENCE_MS = 600;

/** `screen` finds the store's id in the address of the screen that the sketch stands for. */
export async function showFirstContent(...[file, screen, ask]: Parameters<typeof showSketch>): Promise<void> {
  await Promise.race([showSketch(file, screen, ask).catch(() => undefined), new Promise(resolve => setTimeout(resolve, PATIENCE_MS))]);
  if (document.readyState === 'loading') await new Promise(resolve => document.addEventListener('DOMContentLoaded', resolve));
  for (const template of document.querySelectorAll<HTMLTemplateElement>('template[data-later]')) template.replaceWith(template.content);
}

async function showSketch(file: string, screen: RegExp, ask: (id: string) => Promise<unknown>[]): Promise<void> {
  findEmbedder();
  const id = screen.exec(window.location.hash)?.[1];
  if (!id || !isFramed()) return;
  // A widget names its frame after the text colour of the merchant's page.
  document.documentElement.style.setProperty('--ov-page-text', window.name);
  const [sketch, ...answers] = await Promise.all([import(new URL(`scripts/${file}.js`, document.baseURI).href) as Promise<PageSketch>, ...ask(id)]);
  const view = document.querySelector<HTMLElement>('main.ov-view, #ov-store-front');
  if (!view || firstContent().isOver || answers.includes(undefined)) return;
  const handOver = sketch.show(view, ...(answers as never[]));
  if (!handOver) return;
  firstContent().sketch = { handOver, successor: sketch.successor };
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)));
}

/** Asks the merchant's page, which knows the key. The module gets the same answer. */
export async function read(url: string, data = {}): Promise<unknown> {
  const answer = callRemote('SDK_doJSON', { method: 'GET', url, data });
  keepFirstAnswer(url, data, answer);
  return dataOf(await answer);
}

/** The same for what the merchant's page keeps for all its frames. */
export async function readKept(url: string, data = {}): Promise<unknown> {
  return dataOf(await callRemote('fetchAPIResource', { url, data }));
}

const dataOf = (answer: ApiResponse | null) => (answer?.result === 0 ? answer.data : undefined);
