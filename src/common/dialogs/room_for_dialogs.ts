const SPACE_AROUND_PX = 24;

/** How high a frame has to be for the open dialog to stand in it; 0 without one. */
export function roomForDialogs(): number {
  const dialogs = [...document.querySelectorAll<HTMLElement>('.mat-mdc-dialog-surface')];
  return Math.max(0, ...dialogs.map(dialog => dialog.offsetHeight + hiddenPart(dialog) + 2 * SPACE_AROUND_PX));
}

function hiddenPart(dialog: HTMLElement): number {
  const content = dialog.querySelector('.mat-mdc-dialog-content');
  return content ? content.scrollHeight - content.clientHeight : 0;
}
