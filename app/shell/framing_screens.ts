import { Component } from '@angular/core';
import { ScreenOutlet } from './screen_outlet';

/** The frame of every browsing and side-menu screen. */
@Component({ selector: 'ov-core-screen', imports: [ScreenOutlet], template: `<ov-screens within="core" />` })
export class CoreScreen {}
