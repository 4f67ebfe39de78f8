import { type ApiResponse } from '../../../platform/client/api_response';
import { type GlobalConfig } from '../../../platform/configuration/global_config';
import { isFramed } from '../../../platform/runtime/embedder';
import { findEmbedder } from '../../../platform/runtime/find_embedder';
import { firstContent, type HandOver, keepFirstAnswer, keepSketch } from '../../../platform/runtime/first_content';
import { callRemote } from '../../../platform/runtime/remote_calls';
import { notify } from '../../../platform/runtime/remote_function';

interface FirstContent {
  /** Finds the store's id in the address of the screen that the sketch stands for. */
  screen: RegExp;
  /** The merchant's colours, and what the sketch is drawn from. */
  ask: (merchantId: string) => Promise<[colors: Record<string, string> | undefined, ...answers: unknown[]]>;
  /** The widget whose frame grows with its page. */
  growingWidget?: string;
}

/** What a sketch's file exports. */
export interface PageSketch<Answers extends unknown[] = never[]> {
  /** Nothing when the answers hold more than it can draw. */
  show(view: HTMLElement, ...answers: Answers): HandOver | undefined;
  /** What the module draws when it has the same to show. */
  successor: string;
}

/** On a poor line the platform and the module fill it for seconds. So long the line belongs to the first content. */
const PATIENCE_MS = 600;

export const showFirstContent = (content: FirstContent): Promise<void> => loadPageAfter(draw(content), PATIENCE_MS);

/** Lets the page's scripts load when the first content stands there, but not later than that. */
export async function loadPageAfter(isDrawn: Promise<void>, patience: number): Promise<void> {
  await Promise.race([isDrawn.catch(() => undefined), new Promise(resolve => setTimeout(resolve, patience))]);
  await pageIsParsed();
  for (const template of document.querySelectorAll<HTMLTemplateElement>('template[data-later]')) {
    // Scripts from a template run as they come, unless told to keep their order.
    for (const script of template.content.querySelectorAll<HTMLScriptElement>('script:not([async])')) script.async = false;
    template.replaceWith(template.content);
  }
}

/** The line is idle while the first content is drawn. */
function preloadPage(): void {
  for (const { content } of document.querySelectorAll<HTMLTemplateElement>('template[data-later]')) document.head.append(...content.querySelectorAll('link'));
}

export async function pageIsParsed(): Promise<void> {
  if (document.readyState === 'loading') await new Promise(resolve => document.addEventListener('DOMContentLoaded', resolve));
}

/** The sketch measures its place. */
async function pageIsStyled(): Promise<void> {
  const late = [...document.querySelectorAll<HTMLLinkElement>('link[rel=stylesheet]')].filter(({ sheet }) => !sheet);
  await Promise.all(late.map(link => new Promise(resolve => (link.onload = link.onerror = resolve))));
}

async function draw({ screen, ask, growingWidget }: FirstContent): Promise<void> {
  findEmbedder();
  const id = screen.exec(window.location.hash)?.[1];
  if (id === undefined || !isFramed()) return;
  // A widget names its frame after the text colour of the merchant's page.
  document.documentElement.style.setProperty('--ov-page-text', window.name);
  // The page names it first of all.
  const { href } = document.querySelector<HTMLLinkElement>('link[rel=modulepreload]')!;
  const file = import(href) as Promise<PageSketch>;
  const [{ show, successor }, [colors, ...answers]] = await Promise.all([file, ask(id), pageIsParsed().then(pageIsStyled)]);
  preloadPage();
  const view = document.querySelector<HTMLElement>('main.ov-view, #ov-store-front');
  if (!view || firstContent().isOver || answers.includes(undefined)) return;
  const handOver = show(view, ...(answers as never[]));
  if (!handOver) return;
  keepSketch(view, { handOver, successor }, colors);
  if (growingWidget) notify(`${growingWidget}_innerHeightChanged`, view.scrollHeight);
  await isPainted();
}

export const isPainted = () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve)));

/** What the merchant's page knows of its site. */
export async function readConfiguration(): Promise<GlobalConfig> {
  return ((await callRemote('SDK_getParams')).ov_global_config ?? {}) as GlobalConfig;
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
