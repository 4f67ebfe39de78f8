import { Directive, effect, forwardRef, input } from '@angular/core';
import { type AbstractControl, NG_VALIDATORS, type ValidationErrors, type Validator } from '@angular/forms';

/** `<input type="password" name="confirmation" ngModel [ovMatches]="password()">`: the same text again. */
@Directive({ selector: '[ngModel][ovMatches]', providers: [{ provide: NG_VALIDATORS, useExisting: forwardRef(() => MatchesDirective), multi: true }] })
export class MatchesDirective implements Validator {
  readonly ovMatches = input.required<string>();
  private recheck?: () => void;

  constructor() {
    effect(() => {
      this.ovMatches();
      this.recheck?.();
    });
  }

  validate({ value }: AbstractControl<string | null>): ValidationErrors | null {
    return (value ?? '') === this.ovMatches() ? null : { match: true };
  }

  registerOnValidatorChange(recheck: () => void): void {
    this.recheck = recheck;
  }
}
