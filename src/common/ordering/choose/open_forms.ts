/**
 * Whatever is typed and not taken holds the order: an address that isn't saved, a code that isn't applied. Whoever presses "Buy"
 * is led back to it, in place of an order that is another one than he means.
 *
 *     holdOrderWhile(() => this.isBegun(), 'Please save your address first.');      // the form, in its constructor
 *
 *     @Component({ providers: [OpenForms] })                                        // the screen that sells: its own forms only
 *     readonly openForms = inject(OpenForms);                                       // its `Till`; `buy()` asks
 *
 * A button that pays by itself, such as a wallet's, stays away while `areThere()`.
 */
import { afterNextRender, computed, DestroyRef, effect, ElementRef, inject, Injectable, Injector, signal } from '@angular/core';
import { Messages } from '../../host/messages';
import { type Toast } from '../../toasts/page_toast';
import { scrollBehavior } from '../../ui/motion';

interface OpenForm {
  readonly place: HTMLElement;
  readonly isOpen: () => boolean;
  readonly why: string;
}

/** Where the shopper goes on, the best first. */
const GOES_ON_AT = ['[aria-invalid=true]', 'input:invalid', 'button[type=submit]:enabled', 'input:enabled, textarea:enabled, button:enabled'];

@Injectable()
export class OpenForms {
  private readonly messages = inject(Messages);
  private readonly injector = inject(Injector);

  private readonly forms = signal<readonly OpenForm[]>([]);
  private readonly first = computed(
    () =>
      this.forms()
        .filter(({ isOpen }) => isOpen())
        .sort(inPageOrder)[0],
  );
  readonly areThere = computed(() => this.first() !== undefined);
  /** For a screen whose button can't be pressed meanwhile. */
  readonly why = computed(() => this.first()?.why);

  /** A screen that folds its forms away opens them here. */
  unfold: (place: HTMLElement) => void = () => undefined;
  private word: { readonly about: OpenForm; readonly toast: Toast } | undefined;

  constructor() {
    // The tap that asks for the word may itself have left a field, and so have opened the form.
    effect(() => {
      if (this.first() !== this.word?.about) this.word?.toast.close();
    });
  }

  /** The form counts until the function that is returned is called. */
  follow(form: OpenForm): () => void {
    this.forms.update(forms => [...forms, form]);
    return () => this.forms.update(forms => forms.filter(other => other !== form));
  }

  /** Leads the shopper to a form that is open, and tells him why. False when there is none. */
  leadBack(): boolean {
    const form = this.first();
    if (!form) return false;
    this.unfold(form.place);
    this.word?.toast.close();
    this.word = { about: form, toast: this.messages.showError(form.why, { isSticky: true }) };
    const show = () => {
      const target = GOES_ON_AT.map(selector => form.place.querySelector<HTMLElement>(selector)).find(Boolean);
      target?.focus({ preventScroll: true });
      // The page's own head, or our message, may stand at the top.
      (target ?? form.place).scrollIntoView({ block: 'center', behavior: scrollBehavior() });
    };
    afterNextRender(show, { injector: this.injector });
    return true;
  }
}

function inPageOrder({ place: one }: OpenForm, { place: other }: OpenForm): number {
  return one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;
}

/** For a component's constructor. Away from a screen that sells it does nothing. */
export function holdOrderWhile(isOpen: () => boolean, why: string): void {
  const place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const end = inject(OpenForms, { optional: true })?.follow({ place, isOpen, why });
  if (end) inject(DestroyRef).onDestroy(end);
}
