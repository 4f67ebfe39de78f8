/**
 * The global `orvaliaWidget`, shared by every script of the platform and read by merchants.
 *
 * A module that attaches a member declares it beside its own code:
 *
 *     declare module './orvalia_widget' {
 *       interface OrvaliaUtils { color_scheme: ColorScheme }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- filled by the modules that attach members
export interface OrvaliaUtils {}

export interface OrvaliaWidget {
  /** Origin of the widget host; empty in a window where no embed script ran. */
  hostName: string;
  /** Stands empty beside `iframe`: no script of the platform fills it. */
  iframeContainer?: HTMLElement;
  /** Whose shop stands in the page itself, without a frame. */
  __currentMerchantId?: string | number;
  utils: OrvaliaUtils;
}

declare global {
  interface Window {
    orvaliaWidget: OrvaliaWidget;
  }
}

/** The global of this window, made on first use. */
export function orvaliaWidget(): OrvaliaWidget {
  return (window.orvaliaWidget ??= { hostName: '', iframe: undefined, iframeContainer: undefined, utils: {} as OrvaliaUtils });
}
