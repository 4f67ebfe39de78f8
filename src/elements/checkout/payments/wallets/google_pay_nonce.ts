interface PaymentMethodData {
  tokenizationData?: { token?: string };
}

interface GatewayToken {
  androidPayCards?: { nonce?: unknown }[];
}

/** What Google hands over is a list of payments, each with a text in which the gateway names its cards. */
export function googlePayNonce(payments: unknown): string | undefined {
  const [payment] = Array.isArray(payments) ? (payments as (PaymentMethodData | null)[]) : [];
  try {
    const { androidPayCards } = JSON.parse(payment?.tokenizationData?.token ?? 'null') as GatewayToken;
    const nonce = androidPayCards?.[0]?.nonce;
    return typeof nonce === 'string' && nonce ? nonce : undefined;
  } catch {
    return undefined; // nothing that can be paid with
  }
}
