import { keepFirstAnswer } from '../../../platform/runtime/first_content';
import { call } from '../../../platform/runtime/remote_function';
import { type FirstPage } from '../../../common/products/first_search';
import { show, successor } from '../../../modules/store_front/sketch_store_front';
import { showFirstContent } from './show_first_content';

void showFirstContent({
  show,
  successor,
  screen: /^#\/widget\/(\w+)\/(?:containers$|search)/,
  ask: async () => {
    const page = (await call('StoreFront_firstPage')) as FirstPage | undefined;
    if (page) keepFirstAnswer(page.read.url, page.read.data, Promise.resolve({ result: 0, data: page.content }));
    return [page?.colors, page];
  },
  isAskedAhead: true,
  growingWidget: 'StoreFront',
});
