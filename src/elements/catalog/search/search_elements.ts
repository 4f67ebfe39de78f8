/** One file, because the results bring the line above them along. */
export { SearchBreadCrumbsComponent } from './search_breadcrumbs';
export { SearchResultsComponent } from './search_results';
