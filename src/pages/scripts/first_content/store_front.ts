import { call } from '../../../platform/runtime/remote_function';
import { type FirstPage } from '../../../common/products/first_search';
import { showFirstContent } from './show_first_content';

void showFirstContent({
  screen: /^#\/widget\/(\w+)\/(?:containers$|search)/,
  ask: async () => {
    const page = (await call('StoreFront_firstPage')) as FirstPage | undefined;
    return [page?.colors, page];
  },
  growingWidget: 'StoreFront',
});
