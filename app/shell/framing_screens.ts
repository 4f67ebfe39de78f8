import { Component } from '@angular/core';
import { ScreenOutlet } from './screen_outlet';

/** The frame of every browsing and side-menu screen. */
@Component({ selector: 'ov-core-screen', imports: [ScreenOutlet], template: `<ov-screens within="core" />` })
export class CoreScreen {}

/** The frame of the store picker's steps. */
@Component({ selector: 'ov-multistore-screen', imports: [ScreenOutlet], template: `<ov-screens within="multistore" />` })
export class MultistoreScreen {}
