import { PROVIDER_ORIGIN } from '../provider_origin.ts';
import { type FieldKind, type FieldReport, type FieldRequest } from './field_contract.ts';

export interface FieldPlace {
  container: HTMLElement;
  placeholder?: string;
}

export type FieldListener = (kind: FieldKind, report: FieldReport) => void;

interface Field {
  frame: HTMLIFrameElement;
  container: HTMLElement;
  report: FieldReport;
}

let frames = 0;

/** The provider's side on the shop's page: one frame per field, and a token for all of them. */
export class CardFields {
  readonly fields = new Map<FieldKind, Field>();
  readonly #receive = ({ source, data }: MessageEvent<FieldReport>) => this.#take(source, data);
  readonly #started = new Set<FieldKind>();
  #isReady: () => void = () => undefined;
  readonly ready = new Promise<void>(resolve => (this.#isReady = resolve));

  readonly #onReport: FieldListener;

  constructor(onReport: FieldListener) {
    this.#onReport = onReport;
    window.addEventListener('message', this.#receive);
  }

  add(kind: FieldKind, { container, placeholder = '' }: FieldPlace): void {
    const frame = document.createElement('iframe');
    const { color } = getComputedStyle(container);
    frame.name = `secure-field-${++frames}`;
    frame.title = 'Secure payment field';
    frame.src = `${PROVIDER_ORIGIN}/providers/card-fields/field.html?${new URLSearchParams({ kind, placeholder, color }).toString()}`;
    frame.style.cssText = 'display: block; width: 100%; height: 100%; border: 0';
    container.replaceChildren(frame);
    this.fields.set(kind, { frame, container, report: { event: 'blur', isEmpty: true, isValid: false, isPotentiallyValid: true } });
  }

  get isValid(): boolean {
    return [...this.fields.values()].every(({ report }) => report.isValid);
  }

  focus(kind: FieldKind): void {
    this.#ask(kind, { ask: 'focus' });
  }

  token(): Promise<string> {
    const group = Object.fromEntries([...this.fields].map(([kind, { frame }]) => [kind, frame.name]));
    const { port1, port2 } = new MessageChannel();
    return new Promise(resolve => {
      port1.onmessage = ({ data }: MessageEvent<string>) => resolve(data);
      this.#ask([...this.fields.keys()][0]!, { ask: 'token', group }, [port2]);
    });
  }

  remove(): void {
    window.removeEventListener('message', this.#receive);
    for (const { frame } of this.fields.values()) frame.remove();
    this.fields.clear();
  }

  #ask(kind: FieldKind, request: FieldRequest, ports: MessagePort[] = []): void {
    this.fields.get(kind)?.frame.contentWindow?.postMessage(request, PROVIDER_ORIGIN, ports);
  }

  #take(source: MessageEventSource | null, report: FieldReport): void {
    const [kind, field] = [...this.fields].find(([, { frame }]) => frame.contentWindow === source) ?? [];
    if (!kind || !field) return;
    field.report = report;
    this.#started.add(kind);
    if (this.#started.size === this.fields.size) this.#isReady();
    this.#onReport(kind, report);
  }
}
