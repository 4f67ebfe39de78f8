import { type BaseWidget } from '../base_widget';

/**
 * What the merchant's page wants to do with a widget once that can be talked to, whichever is there first. Only for this the
 * widget's page is loaded before a shopper wants it. A later callback replaces the one before.
 */
export class ReadyCallback<Widget extends Pick<BaseWidget, 'loadPage'>> {
  private callback?: (widget: Widget) => void;
  private widget?: Widget;

  isGiven(callback: (widget: Widget) => void): void {
    this.callback = callback;
    this.run();
  }

  mayRunWith(widget: Widget): void {
    this.widget = widget;
    this.run();
  }

  private run(): void {
    const { callback, widget } = this;
    if (callback && widget) void widget.loadPage().then(() => callback === this.callback && callback(widget));
  }
}
