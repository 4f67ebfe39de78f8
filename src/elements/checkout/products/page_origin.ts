import { inject } from '@angular/core';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { type Origin } from '../../../common/ordering/place/sold_cart';

/** The server is also told whether the page's trackers may be missing. */
export function pageOrigin(): () => Origin {
  const data = { ablk: false };
  void inject(SarvikApiService)
    .isAdBlockRunning()
    .then(isRunning => (data.ablk = isRunning));
  return () => ({ url: window.location.href, data });
}
