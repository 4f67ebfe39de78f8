import { convertColorScheme } from './color_scheme';
import { orvaliaWidget, type OrvaliaUtils } from './orvalia_widget';
import {
  addClass, addGraphMetadata, addJsonMetadata, addMetaTag, addRawScript, addRawScriptP, addScript, addScriptP,
  addStyle, appendHead, appendToDocumentHead, asPromise, asRejectPromise, camelCase, clearCookie, convertToCamelCase,
  createElement, dispatchCustomEvent, doesFormComponentsFontStyleExist, doesGoogleFontLinkOrStyleImportExist,
  doesGoogleFontStyleExist, error_log, generateGUID, generateUniqueId, getFormComponentsFontStyleId, getGuid,
  getTimePassed, getTimeSample, goBack, handleConfigFonts, hasClass, injectFontStyleToSelectors,
  injectFormComponentsFontStyle, injectGoogleFontStyleImport, isFacebookBrowser, isGoogleBot,
  isInternetExplorerBrowser, isMainWindow, isMicrosoftBrowser, isObjectEmpty, isSafari, isTestingBrowser,
  isTouchDevice, isUnderOrvaliaHosting, isUnderOrvaliaServerless, isUnderSafeOrvaliaHosting, log, openCookieApproval,
  removeCanonicalTags, removeClass, removeElementFromDOM, replaceParent, resetPageTitle, sectionToGoogleFontLinkId,
  sectionToGoogleFontStyleId, setCookie, setLogger, setPageDescription, setPageTitle, toggleClass, toTitleCase,
} from './page_utilities';
import { hasCookies, cookiesApproved, getConfig, setSDKClientOrigin, onGoToDesktopLogin } from './remote_shortcuts';
import {
  getQueryString, getLocationHash, setLocationHash, getCurrentURL, getSearchParams, setSearchParams,
  getMetaProductId, getQueryStringParam, getUrlParamsArray, getUrlParams, hasQueryStringParam, addQueryStringParam,
  removeQueryStringParam, isDebugMode, buildURL,
} from './url_utilities';

/** What merchants' pages and older scripts may call. Our own modules import the functions instead. */
const members = {
  setLogger, log, error_log,
  generateGUID, getGuid, generateUniqueId, getTimeSample, getTimePassed, asPromise, asRejectPromise, isObjectEmpty,
  camelCase, convertToCamelCase, toTitleCase, goBack,
  createElement, appendToDocumentHead, appendHead, replaceParent, removeElementFromDOM, addClass, removeClass,
  hasClass, toggleClass, dispatchCustomEvent, addScript, addScriptP, addRawScript, addRawScriptP, addStyle,
  setPageTitle, resetPageTitle, setPageDescription, addMetaTag, addGraphMetadata, addJsonMetadata,
  removeCanonicalTags,
  sectionToGoogleFontLinkId, sectionToGoogleFontStyleId, getFormComponentsFontStyleId,
  doesGoogleFontLinkOrStyleImportExist, doesGoogleFontStyleExist, doesFormComponentsFontStyleExist,
  injectGoogleFontStyleImport, injectFontStyleToSelectors, injectFormComponentsFontStyle, handleConfigFonts,
  setCookie, clearCookie, openCookieApproval,
  isMainWindow, isSafari, isFacebookBrowser, isInternetExplorerBrowser, isMicrosoftBrowser, isGoogleBot,
  isTestingBrowser, isTouchDevice, isUnderOrvaliaHosting, isUnderOrvaliaServerless, isUnderSafeOrvaliaHosting,
  getQueryString, getLocationHash, setLocationHash, getCurrentURL, getSearchParams, setSearchParams,
  getMetaProductId, getQueryStringParam, getUrlParamsArray, getUrlParams, hasQueryStringParam, addQueryStringParam,
  removeQueryStringParam, isDebugMode, buildURL,
  hasCookies, cookiesApproved, getConfig, setSDKClientOrigin, onGoToDesktopLogin,
  convertColorScheme,
};

type Members = typeof members;

declare module './orvalia_widget' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type -- takes over the whole table
  interface OrvaliaUtils extends Members {}
}

/** Publishes a new `orvaliaWidget.utils`. Goes first: what other modules had attached to an earlier one is gone. */
export function installUtilities(): void {
  orvaliaWidget().utils = { ...members } as OrvaliaUtils;
}
