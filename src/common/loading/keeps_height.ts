import { Directive, ElementRef, inject, input, signal, type OnChanges } from '@angular/core';

/** Keeps its height while what it holds is loaded anew, so that what stands below stays under the finger: `[ovKeepsHeight]="isLoading()"`. */
@Directive({ selector: '[ovKeepsHeight]', host: { '[style.min-height.px]': 'height()' } })
export class KeepsHeight implements OnChanges {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly isLoading = input.required<boolean>({ alias: 'ovKeepsHeight' });
  protected readonly height = signal<number | null>(null);

  /** Runs while the old content still stands there. */
  ngOnChanges(): void {
    this.height.set((this.isLoading() && this.host.offsetHeight) || null);
  }
}
