import { startPageModule } from '../start_page_module';
import { CurrentStorePage } from './current_store_page';
import { ListStoresPage } from './list_stores_page';

/** Two widgets share this page. Each frame stays with the one that its first address names. */
export const start = (body: HTMLElement) =>
  window.location.hash.startsWith('#/widget/current/')
    ? startPageModule(body, CurrentStorePage, {
        widgetName: 'MultiStorePickerCurrentStore',
        states: { 'widget.current': '/widget/current/:merchant_id' },
      })
    : startPageModule(body, ListStoresPage, {
        widgetName: 'MultiStorePickerListStores',
        states: { 'widget.list': '/widget/list/:web_config_id?show_initial_selection&store_logo&store_tag_line' },
      });
