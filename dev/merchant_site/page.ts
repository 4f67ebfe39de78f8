export interface PageRequest {
  address: URL;
  cookie: string | undefined;
  /** Where the API answers. */
  api: string;
  /** The id of the store that the shopper buys from. */
  store: string;
}

/** A fragment of pages/ with the texts for its placeholders, or another address. */
export type PageContent = { file: string; title: string; values?: Record<string, string>; productId?: string; isMissing?: boolean } | { redirect: string };
