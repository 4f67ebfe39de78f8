import { InjectionToken, type Type } from '@angular/core';

/** Pages that are opened by a module which doesn't hold them. `src/modules/modal_pages.ts` says which component each one is. */
export type ModalPageName = 'partials/address_page.html' | 'partials/credit_card_page.html';

export type ModalPages = Partial<Record<ModalPageName, () => Promise<Type<unknown>>>>;

export const MODAL_PAGES = new InjectionToken<ModalPages>('MODAL_PAGES', { factory: () => ({}) });
