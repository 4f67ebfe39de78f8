import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { call, register } from '../platform/runtime/remote_function';
import { BaseWidget, type WidgetSettings } from './base_widget';

vi.mock('../platform/runtime/remote_function', () => ({ call: vi.fn(async () => undefined), register: vi.fn(), notify: vi.fn() }));

const STORE = '0123456789abcdef01234567';
const OTHER_STORE = 'fedcba9876543210fedcba98';

/** The inner side's call, answered by the widget made last. */
function fromPage(name: string, data?: unknown): unknown {
  const [, handler] = vi.mocked(register).mock.calls.findLast(([registered]) => registered === name) ?? [];
  return handler?.(data);
}

function createWidget(settings: Partial<WidgetSettings<'Example'>> = {}): BaseWidget<'Example'> {
  return new BaseWidget({ name: 'Example', element: document.body, iframe_id: 'frame', widget_url: 'https://widgets.example/events.html', ...settings });
}

const keepAddress = { disable_location_hash_sync: true };
const flush = () => new Promise(resolve => setTimeout(resolve));

describe('a widget', () => {
  const steps: string[] = [];
  const noteReady = () => steps.push('OV_ExampleReady');

  beforeEach(() => {
    window.location.hash = '';
    vi.mocked(call).mockImplementation(async name => void steps.push(name));
    window.addEventListener('OV_ExampleReady', noteReady);
  });
  afterEach(() => {
    window.removeEventListener('OV_ExampleReady', noteReady);
    BaseWidget.getRegisteredWidgets().length = steps.length = 0;
  });

  it('welcomes its page once: colours, parameters, event, then its maker', async () => {
    BaseWidget.setColorScheme({ ov_yellow: 'red' });
    createWidget({ initialization_params: { ...keepAddress, onClose: () => undefined, from: new Date(0) } as object, on_ready: () => steps.push('on_ready') });
    fromPage('Example_innerReady');
    fromPage('Example_innerReady');
    await flush();
    expect(steps).toEqual(['Example_setColorScheme', 'Example_setInitializationParams', 'OV_ExampleReady', 'on_ready']);
    expect(call).toHaveBeenLastCalledWith('Example_setInitializationParams', { ...keepAddress, from: '1970-01-01T00:00:00.000Z' }, undefined, undefined);
  });

  it('keeps what the merchant wants done until its page listens', async () => {
    const widget = createWidget({ initialization_params: keepAddress });
    widget.performAction({ action: 'open_product', params: { id: 5 } });
    await flush();
    expect(steps).toEqual([]);
    fromPage('Example_innerReady');
    await flush();
    expect(call).toHaveBeenCalledWith('Example_performAction', { action: 'openProduct', params: { id: 5 } }, undefined, undefined);
  });

  it.each([
    ['the first route', undefined, undefined, '#/widget'],
    ['its own route', `#/widget/${STORE}/events`, undefined, `#/widget/${STORE}/events`],
    ['the link, at its own store', `#/widget/${STORE}/events`, `#/widget/${OTHER_STORE}/event/7`, `#/widget/${STORE}/event/7`],
    ['the link, at its own store, also where ids are short', '#/widget/101/events', '#/widget/102/event/7', '#/widget/101/event/7'],
    ['the link as it is when it has no store', `#/widget/${STORE}`, '#/somewhere', '#/somewhere'],
    ['its own route when the link names no screen', `#/widget/${STORE}`, '#/widget/1', `#/widget/${STORE}`],
    ['its own route when the link names another page', `#/widget/${STORE}`, '/../customer_profile.html#/widget', `#/widget/${STORE}`],
    ['its own route when the link is damaged', `#/widget/${STORE}`, undefined, `#/widget/${STORE}`, '%E0%A4%A'],
  ])('opens %s', (_, own, linked, expected, written = linked && encodeURIComponent(linked)) => {
    if (written) window.location.hash = `shop&ExampleLocationHash=${written}`;
    const { iframe } = createWidget({ widget_url_hash: own, initialization_params: keepAddress });
    expect(iframe?.frame?.src).toBe(`https://widgets.example/events.html${expected}`);
  });

  it("keeps its page's screen in the address, and follows the browser's Back", async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    const widget = createWidget({ widget_url_hash: `#/widget/${STORE}/events` });
    const updateUrl = vi.spyOn(widget, 'updateUrl');
    const showScreen = (hash: string) => fromPage('Example_widgetLocationChanged', { locationObj: { hash } });

    showScreen(`#/widget/${STORE}/event/7`);
    expect(widget._getLocationHashValue()).toBe(`#/widget/${STORE}/event/7`);
    vi.advanceTimersByTime(1000);
    expect(updateUrl).not.toHaveBeenCalled();

    widget._setLocationHashValue(`#/widget/${STORE}/events`);
    vi.advanceTimersByTime(1000);
    expect(updateUrl).toHaveBeenCalledExactlyOnceWith(`https://widgets.example/events.html#/widget/${STORE}/events`);

    // A stranger's page may have opened this one, and writes its address.
    widget._setLocationHashValue(`#/widget/${OTHER_STORE}/event/8`);
    vi.advanceTimersByTime(1000);
    expect(updateUrl).toHaveBeenLastCalledWith(`https://widgets.example/events.html#/widget/${STORE}/event/8`);
    vi.useRealTimers();
  });

  it('answers messages with what the page of the merchant gave, by setter or by slot', () => {
    class ExampleWidget extends BaseWidget<'Example'> {
      declare readonly onOpenProduct: (callback: (id: number) => string) => void;
      declare openProductCallback?: (id: number) => string;
      declare closeUsCallback?: () => string;
      onCloseUs(callback: () => string): void {
        this.closeUsCallback = () => `wrapped ${callback()}`;
      }
    }
    const widget = new ExampleWidget({ name: 'Example', inline_widget: true, initialization_params: keepAddress });
    widget.registerMessages(['openProduct', 'closeUs']);
    expect(fromPage('Example_openProduct', 7)).toBeUndefined();
    widget.onOpenProduct(id => `opened ${id}`);
    expect(fromPage('Example_openProduct', 7)).toBe('opened 7');
    widget.openProductCallback = id => `slot ${id}`;
    expect(fromPage('Example_openProduct', 7)).toBe('slot 7');
    widget.onCloseUs(() => 'closed');
    expect(fromPage('Example_closeUs')).toBe('wrapped closed');
  });
});
