import { readKept, showFirstContent } from './show_first_content';

void showFirstContent({
  sketch: 'store_front_sketch',
  screen: /^#\/widget\/(\w+)\/containers$/,
  ask: (id, config) => [readKept(`merchants/${id}/web_categories.json`, { with_open_category_id: true }), config],
  growingWidget: 'StoreFront',
});
