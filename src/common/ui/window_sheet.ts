import { openLayer } from '../../platform/runtime/layers';

/** Opens what lies over the page in a narrow window, or closes it. Its look: window_sheet.css. */
export function toggleWindowSheet(sheet: HTMLDialogElement): void {
  if (sheet.open) return sheet.close();
  sheet.showModal();
  sheet.addEventListener(
    'close',
    openLayer(() => sheet.close()),
    { once: true },
  );
}
