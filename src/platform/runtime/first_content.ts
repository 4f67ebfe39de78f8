/**
 * What a framed page shows from plain code while its module is on its way: a small script at the top of the page asks for
 * the first answers and draws a sketch of them. The module makes the same reads again, gets those answers, and takes over
 * when it shows the same.
 */
import { type ApiResponse } from '../client/api_response';
import { windowState } from '../window/window_store';

/** Puts what `mount` draws in the place of a sketch. */
export type HandOver = <Mounted>(mount: () => Mounted) => Mounted;

interface FirstContent {
  answers: Map<string, Promise<ApiResponse | null>>;
  sketch?: { handOver: HandOver; successor: string };
  /** The module has started: what comes now, it draws by itself. */
  isOver?: boolean;
}

export const firstContent = windowState<FirstContent>('first content', () => ({ answers: new Map() }));

/** The sketch in `view` stays until the module shows the same. */
export function keepSketch(view: HTMLElement, sketch: NonNullable<FirstContent['sketch']>, colors: Record<string, string> = {}): void {
  firstContent().sketch = sketch;
  // The page itself gets them from its widget, later.
  const { style } = view.querySelector<HTMLElement>('.ov-sketch')!;
  if (colors['ov_yellow']) style.setProperty('--ov-primary', colors['ov_yellow']);
  if (colors['ov_main_alt']) style.setProperty('--ov-primary-alt', colors['ov_main_alt']);
  if (colors['ov_header']) style.setProperty('--ov-header', colors['ov_header']);
}

const keyOf = (path: string, parameters: object) => JSON.stringify([path, parameters]);

export function keepFirstAnswer(path: string, parameters: object, answer: Promise<ApiResponse | null>): void {
  firstContent().answers.set(keyOf(path, parameters), answer);
}

/** Each answer has one taker: who asks again wants newer data. */
export function takeFirstAnswer(path: string, parameters: object): Promise<ApiResponse | null> | undefined {
  const { answers } = firstContent();
  if (!answers.size) return undefined;
  const key = keyOf(path, parameters);
  const answer = answers.get(key);
  answers.delete(key);
  return answer;
}
