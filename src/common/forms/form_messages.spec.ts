import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormsModule, NgForm } from '@angular/forms';
import { expect, it, vi } from 'vitest';
import { FORM_MESSAGES } from './form_messages';
import { validationMessage } from './validation_message';

@Component({
  selector: 'ov-test-form',
  imports: [FormsModule, FORM_MESSAGES],
  template: `
    <form ovFormMessages>
      <input id="email" name="email" ngModel required email />
      <input name="nickname" ngModel minlength="3" />
      <label><input id="terms" name="terms" type="checkbox" ngModel required /> I agree</label>
    </form>
    <form><input name="quiet" ngModel required /></form>
  `,
})
class TestForm {
  readonly form = viewChild.required(NgForm);
}

it('tells what is wrong once the shopper has left a field or tried to send the form', async () => {
  const scrolled = vi.fn();
  HTMLElement.prototype.scrollIntoView = scrolled;
  const fixture = TestBed.createComponent(TestForm);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const email = page.querySelector<HTMLInputElement>('#email')!;
  const messages = () => [...page.querySelectorAll('ov-field-message')].map(message => message.textContent.trim());
  expect(messages()).toEqual(['', '']);

  email.value = 'somebody';
  email.dispatchEvent(new Event('input'));
  email.dispatchEvent(new Event('blur'));
  await fixture.whenStable();
  expect(messages()).toEqual(['Please enter a valid e-mail', '']);

  page.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
  await fixture.whenStable();
  expect(messages()).toEqual(['Please enter a valid e-mail', 'This field is required']);
  expect(scrolled.mock.contexts).toEqual([email]);
  expect([email.nextElementSibling!.tagName, page.querySelector('label')!.nextElementSibling!.tagName]).toEqual(['OV-FIELD-MESSAGE', 'OV-FIELD-MESSAGE']);

  email.value = 'some@body.example';
  email.dispatchEvent(new Event('input'));
  await fixture.whenStable();
  expect(email.nextElementSibling!.querySelector('.valid')).not.toBeNull();
});

it.each([
  [{ minlength: {}, pattern: {} }, 'minlength="6"', 'Invalid input format'],
  [{ minlength: {} }, 'minlength="6"', 'Please use at least 6 characters'],
  [{ match: true }, 'type="password"', 'The passwords should match'],
  [{ min: {} }, 'type="number" min="1"', 'The number provided should be at least 1'],
  [{ min: {} }, 'type="date" min="2024-01-31"', 'The date provided should be after 31.01.24'],
  [{ max: {} }, 'type="time" max="09:30"', 'The time provided should be before 09:30'],
  [{ max: {} }, 'type="text" max="3"', undefined],
  [null, '', undefined],
])('%j of <input %s> is "%s"', (errors, attributes, message) => {
  const holder = document.createElement('div');
  holder.innerHTML = `<input ${attributes}>`;
  expect(validationMessage(errors, holder.querySelector('input')!)).toBe(message);
});
