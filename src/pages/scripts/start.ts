/** The inline script of every page; its `data-start` says what to start. */
import type { StartUp } from '../page_table';
import { startPage, startPhoneApp } from './start_up';

const page = JSON.parse(document.querySelector<HTMLElement>('[data-start]')!.dataset['start']!) as StartUp;
void (page.isPhoneApp ? startPhoneApp(page) : startPage(page));
