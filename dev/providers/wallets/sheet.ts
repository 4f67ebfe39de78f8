/** What a wallet shows over the shop: the amount and the shopper's cards. */
const options = new URLSearchParams(location.search);

const CARDS = {
  'Visa 1111': 'fake-valid-visa-1111-1230',
  'Visa 0341, refused when the order is paid': 'fake-declined-visa-0341-1230',
  'Visa 3220, nobody ever answers': 'fake-hanging-visa-3220-1230',
};

document.title = options.get('wallet') ?? 'Wallet';
document.body.style.cssText = 'display: grid; gap: 12px; margin: 24px; font: 16px/1.4 system-ui, sans-serif';
document.body.append(Object.assign(document.createElement('h1'), { textContent: `${document.title}: $${options.get('total') ?? ''}` }));
for (const [name, token] of Object.entries(CARDS)) {
  const button = Object.assign(document.createElement('button'), { type: 'button', textContent: `Pay with ${name}` });
  button.style.cssText = 'padding: 12px; font: inherit; text-align: start';
  button.addEventListener('click', () => {
    (opener as Window | null)?.postMessage(token, '*');
    close();
  });
  document.body.append(button);
}
