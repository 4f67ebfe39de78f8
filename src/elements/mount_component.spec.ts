import { Component, computed, inject, input, output } from '@angular/core';
import { expect, it, vi } from 'vitest';
import { ElementsConfigManager } from '../platform/configuration/elements_config_manager';
import { prepareMounting } from './mount_component';
import { configManager } from '../common/application/window_services';

@Component({
  selector: 'ov-test-card',
  host: { class: 'ov-theme' },
  template: '<p>{{ title() }} in store {{ store() }}</p><b>{{ name() }}</b><header><ng-content select="h2" /></header><main><ng-content /></main>',
})
class TestCard {
  private readonly configManager = inject(ElementsConfigManager);
  readonly title = input('Untitled');
  readonly wine = input<{ name: string }>();
  protected readonly name = computed(() => this.wine()?.name);
  protected readonly store = computed(() => this.configManager.merchantId);
  readonly shown = output<string>();

  constructor() {
    queueMicrotask(() => this.shown.emit(this.title()));
  }
}

it('draws a component into an element, feeds it, and leaves the element as it was', async () => {
  const host = document.createElement('div');
  host.className = 'wide';
  host.innerHTML = 'Red<h2>Wine</h2>';
  const emit = vi.fn();
  const mount = await prepareMounting();
  const element = mount(TestCard, host, { inputs: new Map([['title', 'Rioja']]), emit });
  expect([host.querySelector('header')!.textContent, host.querySelector('main')!.textContent]).toEqual(['Wine', 'Red']);
  expect([...host.classList].toSorted()).toEqual(['ov-theme', 'wide']);
  await vi.waitFor(() => expect(emit).toHaveBeenCalledWith('shown', 'Rioja'));

  element.setInput('title', 'Barolo');
  configManager().fromRaw({ merchant_configs: [{ merchant: { id: 7 } }] });
  await vi.waitFor(() => expect(host.querySelector('p')!.textContent).toBe('Barolo in store 7'));
  expect(element.getInput('title')).toBe('Barolo');

  const wine = { name: 'Chianti' };
  element.setInput('wine', wine);
  await vi.waitFor(() => expect(host.querySelector('b')!.textContent).toBe('Chianti'));
  wine.name = 'Barbera';
  element.setInput('wine', wine);
  await vi.waitFor(() => expect(host.querySelector('b')!.textContent).toBe('Barbera'));

  element.destroy();
  expect(host.innerHTML).toBe('Red<h2>Wine</h2>');
});
