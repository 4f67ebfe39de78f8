import { PROVIDER_ORIGIN } from '../provider_origin.ts';

const LOOK_AGAIN_MS = 100;
/** The card may still be on its way when the sheet has closed. */
const LOOKS_AFTER_CLOSING = 10;

/** Opens the wallet's sheet in a window of its own. Resolves with the token of the chosen card, or with nothing when it was closed. */
export function chooseCard(wallet: string, total: string): Promise<string | undefined> {
  const address = `${PROVIDER_ORIGIN}/providers/wallets/sheet.html?${new URLSearchParams({ wallet, total }).toString()}`;
  const sheet = window.open(address, '_blank', 'popup,width=420,height=480');
  return new Promise(resolve => {
    const finish = (token?: string) => {
      clearInterval(watch);
      window.removeEventListener('message', receive);
      resolve(token);
    };
    const receive = ({ source, data }: MessageEvent<string>) => {
      if (source === sheet) finish(data);
    };
    let looksAfterClosing = 0;
    const watch = setInterval(() => {
      if (!sheet || (sheet.closed && ++looksAfterClosing > LOOKS_AFTER_CLOSING)) finish();
    }, LOOK_AGAIN_MS);
    window.addEventListener('message', receive);
  });
}
