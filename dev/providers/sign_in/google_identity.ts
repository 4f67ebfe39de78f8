interface Options {
  client_id: string | null;
  callback(answer: { credential: string }): void;
}

let options: Options | undefined;

const id = {
  initialize(given: Options): void {
    options = given;
  },
  renderButton(container: HTMLElement, { width, text }: { width: number; text?: string }): void {
    const button = Object.assign(document.createElement('button'), {
      type: 'button',
      textContent: `${text === 'signin_with' ? 'Sign in' : 'Continue'} with Google`,
    });
    button.style.cssText = `width: ${width}px; height: 40px; border: 1px solid #dadce0; border-radius: 20px; background: #fff; color: #3c4043; font: 500 14px system-ui, sans-serif; cursor: pointer`;
    button.addEventListener('click', () => options?.callback({ credential: `id token of ${options.client_id}` }));
    container.replaceChildren(button);
  },
  prompt(): void {
    options?.callback({ credential: `one tap of ${options.client_id}` });
  },
};

Object.assign(window, { google: { ...(window as unknown as { google?: object }).google, accounts: { id } } });
