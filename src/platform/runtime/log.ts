const PREFIX = 'orvalia-widget: ';

let isOn = false;

export function setLogger(shouldLog: boolean): void {
  isOn = shouldLog;
}

/** Lets a caller skip the work of preparing a line that nobody reads. */
export function isLogging(): boolean {
  return isOn;
}

/** For developers; silent unless the page has called `setLogger(true)`. */
export function log(message: string, data?: unknown): void {
  // eslint-disable-next-line no-console -- the one place that writes to the console's log
  if (isOn) console.log(PREFIX + message, data);
}

export function error_log(message: string, data?: unknown): void {
  console.error(PREFIX + message, data);
}
