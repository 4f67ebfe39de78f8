import { createApplication } from '@angular/platform-browser';
import { createComponent, provideZonelessChangeDetection } from '@angular/core';
export async function boot(name: string, host: Element) {
  const { Demo } = await import('./demo/demo');
  const app = await createApplication({ providers: [] });
  const c = createComponent(Demo, { environmentInjector: app.injector, hostElement: host });
  app.attachView(c.hostView);
  console.log(name);
}
