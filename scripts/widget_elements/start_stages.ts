import { orvaliaWidget } from '../../web_platform/runtime/orvalia_widget';
import { whenPlatformIsReady } from '../../web_platform/runtime/platform_ready';
import { widgetHost } from './own_host';

/** No stage lasts longer: a slow server must not hold the elements up. */
const PATIENCE_MS = 150;

export const nextTask = () => new Promise<void>(resolve => setTimeout(resolve));

const withPatience = (wish: Promise<unknown>) => Promise.race([wish, new Promise(resolve => setTimeout(resolve, PATIENCE_MS))]);

/** Resolves when the browser has drawn what the page holds now; in the background it draws nothing. */
const nextFrame = () => withPatience(new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve))));

/** The platform or its inner frame is on its way. The widget host's own pages wait for neither. */
const isStarting = () => !orvaliaWidget().isReady && window.location.origin !== widgetHost;

/** What the elements of a starting page wait for together. Those that come later pass at once. */
export class StartStages {
  private firstAnswers: Promise<void>[] | undefined = [];

  /** The first answers are drawn as sketches, which nothing heavier has delayed. */
  readonly sketched = nextTask().then(() => {
    const answers = this.firstAnswers!;
    this.firstAnswers = undefined;
    return answers.length ? withPatience(Promise.all(answers)).then(nextFrame) : undefined;
  });

  private readonly platformReady = this.sketched.then(() => withPatience(new Promise<void>(resolve => whenPlatformIsReady(resolve))));

  /** Counts when it is asked in the task in which the first names are registered. */
  awaitAnswer(answer: Promise<void>): void {
    this.firstAnswers?.push(answer);
  }

  /** The platform has had its turn: it sells nothing before it is ready, and a component would keep it waiting. */
  platformHasStarted(): Promise<unknown> | undefined {
    return isStarting() ? this.platformReady : undefined;
  }
}
