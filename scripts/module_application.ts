/**
 * The entry of everything that Angular draws: a table of imports, so that a window fetches Angular once, and of
 * the screens only those that it shows. Classic scripts reach it through `loadModuleApplication()`.
 */
import { type MountElement } from './widget_elements/element';
import { prepareMounting } from './widget_elements/mount_component';
import { type ElementKey } from './widget_elements/element_interfaces';
import { ELEMENTS } from './widget_elements/elements';

export { bootPageModule } from './page_modules';

export async function prepareElement(key: ElementKey): Promise<MountElement> {
  const loadComponent = ELEMENTS[key];
  if (!loadComponent) return () => null;
  const [mountComponent, component] = await Promise.all([prepareMounting(), loadComponent()]);
  return (host, content) => mountComponent(component, host, content);
}
