import { afterNextRender, Component, type ElementRef, viewChild } from '@angular/core';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { FieldName, FormField } from './form_field';

/** A text of the merchant's between the fields. It is sent along, as proof of what the shopper has read. */
@Component({
  selector: 'ov-text-block',
  imports: [FieldName, SafeHtmlPipe],
  template: `
    <div class="ov-field">
      @if (label()) {
        <div class="ov-field-label"><ov-field-name [of]="this" /></div>
      }
      @if (field().text_block_value) {
        <div #block class="ov-field-text" [innerHTML]="field().text_block_value | safeHtml"></div>
      }
    </div>
  `,
})
export class TextBlockComponent extends FormField {
  private readonly block = viewChild<ElementRef<HTMLElement>>('block');

  constructor() {
    super();
    afterNextRender(() => this.control().setValue(shownText(this.block()?.nativeElement)));
  }
}

function shownText(block: HTMLElement | undefined): string | null {
  if (!block) return null;
  const copy = block.cloneNode(true) as HTMLElement;
  for (const style of copy.querySelectorAll('style')) style.remove();
  return copy.textContent.trim();
}
