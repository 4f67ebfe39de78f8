import { read, readKept, showFirstContent } from './show_first_content';

void showFirstContent('clubs_sketch', /^#\/widget\/(\w+)\/wine_clubs$/, id => [
  read(`wine_clubs/${id}.json`),
  readKept(`merchants/${id}.json`, { without_root_container: true }),
]);
