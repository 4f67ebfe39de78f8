import { InjectionToken } from '@angular/core';
import { type MarkupKind } from '../../../../common/markup/sanitize_markup';

/** What the text tiles below may hold. A merchant designs those of his pages; a chat or an event brings texts of others. */
export const TILE_MARKUP = new InjectionToken<MarkupKind>('TILE_MARKUP', { factory: () => 'page' });
