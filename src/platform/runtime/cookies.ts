const WINDOW_CHECK_MS = 2000;

export function setCookie(key: string, value: string, target: Document = document): void {
  clearCookie(key, target);
  target.cookie = `${key}=${value}; expires=Fri, 31 Dec 9999 23:59:59 GMT; path=/`;
}

/** Removes the cookie of the document's default path; `setCookie` then overwrites the one of the root path. */
export function clearCookie(key: string, target: Document = document): void {
  target.cookie = `${key}=; expires=Thu, 01 Jan 1970 00:00:00 UTC`;
}

/** Lets the shopper's browser accept the API host's cookies in a window of that host; calls back once it is closed. */
export function openCookieApproval(apiHost: string, callback: () => void): void {
  const left = screen.width / 2 - 200;
  const top = screen.height / 2 - 250;
  const approval = window.open(`${apiHost}/api/v1/cookie_status/enable`, 'window', `width=380,height=170,left=${left},top=${top}`);
  const timer = setInterval(() => {
    // No window: the browser has blocked it, and the caller must not wait for ever.
    if (approval && !approval.closed) return;
    clearInterval(timer);
    callback();
  }, WINDOW_CHECK_MS);
}
