/** Merchants' sites that are older than the language we speak: their libraries replace what we rely on. */
import { expect, test } from '../rig.ts';

/** What prototype.js 1.7 does: callbacks get two arguments, `Array.from` knows no iterables and no mapping. */
const CHANGED_ARRAYS = `
  (function () {
    function each(array, callback, context) { for (var i = 0; i < array.length; i++) if (callback.call(context, array[i], i) === false) return; }
    function identity(value) { return value; }
    var methods = {
      map: function (callback, context) { var found = []; each(this, function (value, i) { found.push((callback || identity).call(context, value, i)); }); return found; },
      filter: function (callback, context) { var found = []; each(this, function (value, i) { if (callback.call(context, value, i)) found.push(value); }); return found; },
      find: function (callback, context) { var found; each(this, function (value, i) { if (callback.call(context, value, i)) { found = value; return false; } }); return found; },
      every: function (callback, context) { var all = true; each(this, function (value, i) { return (all = !!(callback || identity).call(context, value, i)); }); return all; },
      some: function (callback, context) { var any = false; each(this, function (value, i) { return !(any = !!(callback || identity).call(context, value, i)); }); return any; },
      include: function (value) { return this.indexOf(value) !== -1; },
      reverse: function (inline) { return (inline === false ? this.slice() : this)._reverse(); },
      clone: function () { return this.slice(); },
      entries: function () { return this.slice(); },
      size: function () { return this.length; }
    };
    Array.prototype._reverse = Array.prototype.reverse;
    for (var name in methods) Array.prototype[name] = methods[name];
    Array.from = function (list) {
      if (!list) return [];
      var found = [];
      for (var i = 0; i < (list.length || 0); i++) found.push(list[i]);
      return found;
    };
  })();`;

/** A promise of the time before the language had one: no class can extend it, and it knows neither `finally` nor `allSettled`. */
const OWN_PROMISE = `
  (function (Native) {
    window.Promise = function Promise(run) {
      if (!this || this.constructor !== window.Promise) throw new TypeError('the promise constructor cannot be invoked directly');
      var native = new Native(run);
      this.then = function (done, failed) { return new window.Promise(function (resolve) { resolve(native.then(done, failed)); }); };
      this.catch = function (failed) { return this.then(undefined, failed); };
    };
    window.Promise.resolve = function (value) { return new window.Promise(function (resolve) { resolve(value); }); };
    window.Promise.reject = function (reason) { return new window.Promise(function (_, reject) { reject(reason); }); };
    window.Promise.all = function (list) { return window.Promise.resolve(Native.all(list)); };
    window.Promise.race = function (list) { return window.Promise.resolve(Native.race(list)); };
  })(window.Promise);`;

/** What prototype.js 1.6 does: these return a text for the browser's own JSON. */
const OWN_JSON = `
  Array.prototype.toJSON = function () { return '[' + this.map(function (value) { return JSON.stringify(value); }).join(', ') + ']'; };
  String.prototype.toJSON = function () { return '"' + this + '"'; };
  Number.prototype.toJSON = function () { return String(this); };`;

for (const [what, script] of Object.entries({ 'changed arrays': CHANGED_ARRAYS, 'a promise of its own': OWN_PROMISE, 'JSON of its own': OWN_JSON })) {
  test(`a shopper fills the cart on a site with ${what}`, async ({ page, shop }) => {
    const errors: string[] = [];
    page.on('pageerror', error => errors.push(error.stack ?? error.message));
    await shop.open(`
      <script>${script} orvaliaWidgetLoaderConfig = { currentMerchantId: 101 };</script>
      <script src="${shop.widgetHost}/orvalia-elements.js"></script>
      ${shop.embed()}
      <ov-elements.product product-id="1003" merchant-id="101"></ov-elements.product>`);
    await page.getByRole('button', { name: 'Add to Cart' }).click();
    await page.getByRole('button', { name: 'Increase Quantity' }).click();
    await expect(page.getByLabel('You have 2 items added to the cart')).toBeVisible();
    await expect.poll(async () => JSON.stringify((await shop.api.requests('cart/customer')).at(-1)?.body)).toContain('"quantity":"2"');
    expect(errors).toEqual([]);
  });
}
