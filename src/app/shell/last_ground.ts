import { keepStored, readStored } from '../../platform/client/page_storage';
import { bundleOfApp } from '../config/app_id';

const LAST_GROUND = 'ov_lastGround';

/** A dark app is dark from the start, before its configuration has come. */
export function showLastGround(): void {
  const [bundle, color = ''] = (readStored(LAST_GROUND) ?? '').split('|');
  if (bundle === bundleOfApp()) document.documentElement.style.setProperty('--ov-last-ground', color);
}

export function keepLastGround(color = ''): void {
  keepStored(LAST_GROUND, `${bundleOfApp()}|${color}`);
}
