import { startPageModule } from '../../../src/modules/start_page_module';
import { ControlsPage } from './controls_page';

/** Stands in place of the module application: every page of the widget host shows the controls. */
export async function bootPageModule(_name: string, body: HTMLElement = document.body, isReady?: Promise<unknown>): Promise<void> {
  await isReady;
  await startPageModule(body, ControlsPage, { widgetName: 'Containers' });
}

export const prepareElement = async () => () => null;
