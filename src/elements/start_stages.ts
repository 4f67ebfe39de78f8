import { orvaliaWidget } from '../platform/runtime/orvalia_widget';
import { awaitedByElements, whenPlatformIsReady } from '../platform/runtime/platform_ready';
import { ownHost } from './own_host';

/** Few stages last longer: a slow server must not hold the elements up. */
const PATIENCE_MS = 150;
/** The longest that the framework, which fills a poor line for seconds, leaves it to what shows something to buy. */
const SKETCH_PATIENCE_MS = 600;
/** The longest that a search box or an account icon leaves the line to the components that sell. */
const SALE_PATIENCE_MS = 3000;

export const nextTask = () => new Promise<void>(resolve => setTimeout(resolve));

const withPatience = (wish: Promise<unknown>, patienceMs = PATIENCE_MS) => Promise.race([wish, new Promise(resolve => setTimeout(resolve, patienceMs))]);

/** Resolves when the browser has drawn what the page holds now; in the background it draws nothing. */
const nextFrame = () => withPatience(new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve))));

/** The platform or its inner frame is on its way. The widget host's own pages wait for neither. */
const isStarting = () => !orvaliaWidget().isReady && window.location.origin !== ownHost;

/** What the elements of a starting page wait for together. Those that come later pass at once. */
export class StartStages {
  private firstAnswers: Promise<unknown>[] | undefined = [];
  private readonly sales: Promise<unknown>[] = [];
  private isQuick = false;

  /** The first answers are drawn as sketches, which nothing heavier has delayed. */
  readonly sketched = nextTask().then(() => {
    const answers = this.firstAnswers!;
    this.firstAnswers = undefined;
    answers.push(...awaitedByElements().map(({ isShown }) => withPatience(isShown, SKETCH_PATIENCE_MS)));
    if (!answers.length) return undefined;
    const start = performance.now();
    return Promise.all(answers).then(() => {
      this.isQuick = performance.now() - start < PATIENCE_MS;
      return nextFrame();
    });
  });

  private readonly platformReady = this.sketched.then(() => withPatience(new Promise<void>(resolve => whenPlatformIsReady(resolve))));

  /** Counts when it is asked in the task in which the first names are registered. */
  awaitAnswer(answer: Promise<void>, isSketched: boolean): void {
    this.firstAnswers?.push(withPatience(answer, isSketched ? SKETCH_PATIENCE_MS : PATIENCE_MS));
  }

  /** The component of something to buy is on its way. */
  awaitSale(component: Promise<unknown>): void {
    this.sales.push(component);
  }

  /** What sells stands there. */
  canSell(): Promise<unknown> {
    return withPatience(Promise.allSettled(this.sales), SALE_PATIENCE_MS);
  }

  /**
   * The framework's files may be fetched. The browser reads them on all its processors, which the platform's inner frame needs
   * to start. Where the first answers came late nobody waits: there it is the files that take long.
   */
  canFetchFiles(): Promise<unknown> | undefined {
    return this.isQuick ? this.platformHasStarted() : undefined;
  }

  /** The platform has had its turn: it sells nothing before it is ready, and a component would keep it waiting. */
  platformHasStarted(): Promise<unknown> | undefined {
    return isStarting() ? this.platformReady : undefined;
  }
}
