/** Dispatched on the window once the platform's inner frame has answered; it may come again. */
export const PLATFORM_IS_READY = 'OV_orvaliaWidgetReady';
