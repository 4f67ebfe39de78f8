import { Injectable } from '@angular/core';

/** Why a shopper signs up, and what the sign-in has asked for already. */
export interface SignUpReason {
  /** Undefined when the shopper has chosen it without typing anything. */
  unknown?: 'email' | 'phone';
  email?: string;
  phone_number?: string;
}

/** What goes from the sign-in to the sign-up. It is read once and kept nowhere: the next shopper finds an empty form. */
@Injectable({ providedIn: 'root' })
export class SignUpRequest {
  private reason: SignUpReason = {};

  leave(reason: SignUpReason): void {
    this.reason = reason;
  }

  take(): SignUpReason {
    const { reason } = this;
    this.reason = {};
    return reason;
  }
}
