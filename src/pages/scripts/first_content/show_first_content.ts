import { notePanelOpened } from '../../../common/ui/second_press';
import { wearLook } from '../../../common/widget/page_look';
import { type ApiResponse } from '../../../platform/client/api_response';
import { withoutNulls } from '../../../platform/client/without_nulls';
import { type GlobalConfig } from '../../../platform/configuration/global_config';
import { isFramed } from '../../../platform/runtime/embedder';
import { findEmbedder } from '../../../platform/runtime/find_embedder';
import { firstContent, type HandOver, keepFirstAnswer, keepSketch } from '../../../platform/runtime/first_content';
import { addListener } from '../../../platform/runtime/messages';
import { callRemote } from '../../../platform/runtime/remote_calls';
import { notify } from '../../../platform/runtime/remote_function';

interface FirstContent<Answers extends unknown[]> {
  /** The sketch. Nothing when the answers hold more than it can draw. */
  show: (view: HTMLElement, ...answers: Answers) => HandOver | undefined;
  /** What the module draws when it has the same to show. */
  successor: string;
  /** Finds the store's id in the address of the screen that the sketch stands for. */
  screen: RegExp;
  /** The merchant's colours, and what the sketch is drawn from. */
  ask: (merchantId: string) => Promise<[colors: Record<string, string> | undefined, ...answers: { [Place in keyof Answers]: Answers[Place] | undefined }]>;
  /** The page around has asked before this one was there, so the line is free. */
  isAskedAhead?: true;
  /** The widget whose frame grows with its page. */
  growingWidget?: string;
}

addListener('panelOpened', notePanelOpened);

/** The longest that the platform and the module, which fill a poor line for seconds, leave it to the first content. */
const PATIENCE_MS = 600;

export const showFirstContent = <Answers extends unknown[]>(content: FirstContent<Answers>): Promise<void> => loadPageAfter(draw(content), PATIENCE_MS);

/** Lets the page's scripts load when the first content stands there, but not later than that. */
export async function loadPageAfter(isDrawn: Promise<void>, patience: number): Promise<void> {
  await Promise.race([isDrawn.catch(() => undefined), new Promise(resolve => setTimeout(resolve, patience))]);
  await pageIsParsed();
  const templates = [...document.querySelectorAll<HTMLTemplateElement>('template[data-later]')];
  const start = templates.map(({ content }) => content.querySelector('[data-start]')).find(Boolean)!;
  start.remove();
  const platform = templates.flatMap(({ content }) => [...content.querySelectorAll<HTMLScriptElement>('script[src]:not([async])')]);
  const isLoaded = platform.map(script => {
    // Scripts from a template run as they come, unless told to keep their order.
    script.async = false;
    return new Promise(resolve => ['load', 'error'].forEach(outcome => script.addEventListener(outcome, resolve)));
  });
  for (const template of templates) template.replaceWith(template.content);
  // The start is a module, and in Firefox modules don't take their turn among other scripts.
  await Promise.all(isLoaded);
  document.head.append(start);
}

/** Only what is asked for ahead leaves the line idle; before any other first content the page's files would delay that. */
function preloadPage(): void {
  for (const { content } of document.querySelectorAll<HTMLTemplateElement>('template[data-later]')) document.head.append(...content.querySelectorAll('link'));
}

export async function pageIsParsed(): Promise<void> {
  if (document.readyState === 'loading') await new Promise(resolve => document.addEventListener('DOMContentLoaded', resolve));
}

async function draw<Answers extends unknown[]>({ show, successor, screen, ask, isAskedAhead, growingWidget }: FirstContent<Answers>): Promise<void> {
  findEmbedder();
  const id = screen.exec(window.location.hash)?.[1];
  if (id === undefined || !isFramed()) return;
  wearLook(window.name);
  const parsed = pageIsParsed();
  if (isAskedAhead) void parsed.then(preloadPage);
  const [[colors, ...answers]] = await Promise.all([ask(id), parsed]);
  const view = document.querySelector<HTMLElement>('main.ov-view, #ov-store-front');
  if (!view || firstContent().isOver || answers.includes(undefined)) return;
  const handOver = show(view, ...(answers as Answers));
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
export async function read<Data>(url: string, data = {}): Promise<Data | undefined> {
  const answer = callRemote('SDK_doJSON', { method: 'GET', url, data });
  keepFirstAnswer(url, data, answer);
  return dataOf<Data>(await answer);
}

/** The same for what the merchant's page keeps for all its frames. */
export async function readKept<Data>(url: string, data = {}): Promise<Data | undefined> {
  return dataOf<Data>(await callRemote('fetchAPIResource', { url, data }));
}

const dataOf = <Data>(answer: ApiResponse | null) => (answer?.result === 0 ? withoutNulls(answer.data as Data) : undefined);
