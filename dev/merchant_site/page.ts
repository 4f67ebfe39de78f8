export interface PageRequest {
  address: URL;
  cookie: string | undefined;
  /** Whose site it is. */
  merchantId: string;
  /** Where the API answers. */
  api: string;
}

/** A fragment of pages/ with the texts for its placeholders, or another address. */
export type PageContent = { file: string; title: string; values?: Record<string, string> } | { redirect: string };
