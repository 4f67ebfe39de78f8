import { Component } from '@angular/core';

/**
 * Around words that come later, such as `<ov-status>@if (hint(); as text) { <p>{{ text }}</p> }</ov-status>`: screen readers
 * tell what comes into a place that they know, and are silent about one that comes with its words.
 */
@Component({
  selector: 'ov-status',
  template: '<ng-content />',
  styles: ':host { display: contents }',
  host: { role: 'status' },
})
export class Status {}
