/** What unit tests miss in jsdom's window: media queries, of which none ever holds. Material listens to them by the old names. */
const noListener = () => undefined;
Object.assign(window, { matchMedia: (media: string) => ({ media, matches: false, addListener: noListener, removeListener: noListener }) });
