import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { TooltipDirective } from './tooltip';

@Component({ imports: [TooltipDirective], template: '<button ovTooltip="Staff Pick">Why?</button>' })
class Bookmark {}

it('stays with what the keyboard has reached, although the page scrolls there', async () => {
  const fixture = TestBed.createComponent(Bookmark);
  await fixture.whenStable();
  const button = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  const bubble = () => document.querySelector('body > [aria-hidden]')?.textContent;

  button.dispatchEvent(new FocusEvent('focusin', { bubbles: true }));
  document.dispatchEvent(new Event('scroll'));
  expect(bubble()).toBe('Staff Pick');
  button.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
  expect(bubble()).toBeUndefined();
});
