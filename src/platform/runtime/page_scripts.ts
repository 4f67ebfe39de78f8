/** A picture called "scripts" would stand for `document.scripts`, and name our host to us. */
const ofDocument = <Name extends 'scripts' | 'currentScript'>(name: Name): Document[Name] =>
  Object.getOwnPropertyDescriptor(Document.prototype, name)!.get!.call(document) as Document[Name];

/** The page's script elements. */
export const pageScripts = (): HTMLScriptElement[] => Array.from(ofDocument('scripts'));

/** The one that runs, as long as it does. */
export const runningScript = () => ofDocument('currentScript');
