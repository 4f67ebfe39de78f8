import { Component, ElementRef, inject, input, type OnInit, output } from '@angular/core';
import { failedPlace } from '../../failed_place';

/** `failedPlace` for templates: `<ov-load-failed text="The stores could not be loaded." (retry)="load()" />`. */
@Component({ selector: 'ov-load-failed', template: '', styles: ':host { display: block; min-height: inherit; }' })
export class LoadFailedComponent implements OnInit {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly text = input.required<string>();
  readonly retry = output();

  ngOnInit(): void {
    this.host.append(failedPlace(this.text(), () => this.retry.emit()));
  }
}
