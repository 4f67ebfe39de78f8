/** What unit tests miss in jsdom's window: media queries, of which none holds. */
Object.assign(window, { matchMedia: (media: string) => ({ media, matches: false }) });
