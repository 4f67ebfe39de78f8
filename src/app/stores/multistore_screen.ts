import { Component, inject } from '@angular/core';
import { ScreenOutlet } from '../shell/screen_outlet';
import { StoreChoice } from './store_choice';

/** The frame of the steps that lead to a store of a chain. What they ask lives as long as it. */
@Component({ selector: 'ov-multistore-screen', imports: [ScreenOutlet], providers: [StoreChoice], template: `<ov-screens within="multistore" />` })
export class MultistoreScreen {
  protected readonly choice = inject(StoreChoice);
}
