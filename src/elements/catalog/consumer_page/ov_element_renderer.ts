import { inject, Injectable } from '@angular/core';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { decodeAction, decodeAttribute } from './markup_attributes';
import { setElementProperty } from './set_element_property';

const OV_ACTION_ATTRIBUTE = 'data-ov-action';
const OV_ELEMENT_ATTRIBUTE = 'data-ov-attribute';
const CHECK_MS = 500;

/**
 * Makes merchants' markup live: an element with `data-ov-action` performs that action when it is clicked, one with
 * `data-ov-attribute` is given a record as a property.
 */
@Injectable({ providedIn: 'root' })
export class OvElementRenderer {
  private readonly actions = inject(ElementsActionsService);

  /** Runs once the markup has been drawn, or after so many checks. What is added later stays as it is. */
  render({ container, attemptLimit = 5 }: { container: HTMLElement; attemptLimit?: number }): void {
    let attempts = 0;
    const checks = setInterval(() => {
      attempts++;
      if (container.innerText === undefined && attempts < attemptLimit) return;
      clearInterval(checks);
      this.wireActions(container);
      this.setProperties(container);
    }, CHECK_MS);
  }

  private wireActions(container: HTMLElement): void {
    for (const element of container.querySelectorAll(`[${OV_ACTION_ATTRIBUTE}]`)) {
      element.addEventListener('click', () => {
        const { action, params } = decodeAction(element.getAttribute(OV_ACTION_ATTRIBUTE));
        this.actions.performAction(action, params ?? {});
      });
    }
  }

  private setProperties(container: HTMLElement): void {
    for (const element of container.querySelectorAll(`[${OV_ELEMENT_ATTRIBUTE}]`)) {
      const property = decodeAttribute(element.getAttribute(OV_ELEMENT_ATTRIBUTE));
      if (property) setElementProperty(element, property.attribute, property.value);
    }
  }
}
