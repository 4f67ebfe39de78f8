/** What a provider that can't reach the bank does: nothing. */
export async function unlessHanging(token: string): Promise<string> {
  return token.includes('-hanging-') ? new Promise<string>(() => undefined) : token;
}
