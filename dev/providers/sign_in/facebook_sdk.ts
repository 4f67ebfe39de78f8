let appId: unknown;

const FB = {
  init(options: { appId: unknown }): void {
    appId = options.appId;
  },
  login(callback: (login: { status: string; authResponse?: { accessToken: string } }) => void): void {
    callback({ status: 'connected', authResponse: { accessToken: `token of ${String(appId)}` } });
  },
};

Object.assign(window, { FB });
(window as Window & { fbAsyncInit?: () => void }).fbAsyncInit?.();
