import { inject, Injectable } from '@angular/core';
import { ACTIONS_SERVICE } from '../../common/services/page_services';
import { type PushService } from './push_service';

/**
 * The global `push`, by which the phone's native side has the app do what a message says: `push.openProduct(message)`. It is
 * there from the app's first moment on. What is asked for waits until the shopper may see it.
 */
@Injectable({ providedIn: 'root' })
export class PushTable {
  serveWith!: (service: PushService) => void;
  private readonly service = new Promise<PushService>(resolve => (this.serveWith = resolve));

  constructor() {
    const handlerOf = (name: string) => (message: unknown, caller?: string) => void this.service.then(service => service.run(`push.${name}`, message, caller));
    const names = inject(ACTIONS_SERVICE)
      .getAllActions()
      .map(({ name }) => name);
    Object.assign(window, { push: Object.fromEntries(names.map(name => [name, handlerOf(name)])) });
  }
}
