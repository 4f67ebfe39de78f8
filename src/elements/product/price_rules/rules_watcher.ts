import { InjectionToken, type WritableSignal } from '@angular/core';

/** Whoever waits for the prices by quantity to be there, or for nobody to have them. */
export const RULES_WATCHER = new InjectionToken<{ hasRules: WritableSignal<boolean> }>('RULES_WATCHER');
