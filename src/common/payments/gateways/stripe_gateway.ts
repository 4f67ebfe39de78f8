import { settings } from '../../../../settings';
import { pageGlobal } from '../../../platform/window/page_global';
import { type CustomerApi } from '../../customer/customer_api';
import { RejectedDetails, showFocus, type CardPlaces, type CardDetails, type PaymentFields, type PaymentGateway, type PaymentToken } from './payment_gateway';
import { paymentSession } from './payment_session';
import { providerPart } from './provider_script';

/** What is used of the Stripe client. */
interface Stripe {
  elements(): { create(type: 'cardNumber' | 'cardExpiry' | 'cardCvc', options?: object): StripeElement };
  createPaymentMethod(options: { type: 'card'; card: StripeElement; billing_details: object }): Promise<{
    paymentMethod?: { id: string };
    error?: { message?: string };
  }>;
}

interface StripeElement {
  mount(place: HTMLElement): void;
  on(event: 'focus' | 'blur', listener: () => void): void;
  destroy(): void;
}

export class StripeGateway implements PaymentGateway {
  constructor(private readonly api: CustomerApi) {}

  async createStripeClient(): Promise<Stripe> {
    const script = providerPart(settings.stripeScript, () => pageGlobal<(key: string) => Stripe>('Stripe'));
    const [createClient, key] = await Promise.all([script, this.getStripeSessionKey()]);
    return createClient(key);
  }

  private async getStripeSessionKey(): Promise<string> {
    return (await paymentSession(this.api)).stripe_publishable_key ?? '';
  }

  async createCardFields({ number, expirationDate, cvv }: CardPlaces): Promise<PaymentFields> {
    const stripe = await this.createStripeClient();
    const elements = stripe.elements();
    const card = elements.create('cardNumber', { showIcon: true });
    const drawn = [[card, number] as const, [elements.create('cardExpiry'), expirationDate] as const, [elements.create('cardCvc'), cvv] as const];
    for (const [element, place] of drawn) {
      element.on('focus', () => showFocus(place, true));
      element.on('blur', () => showFocus(place, false));
      element.mount(place);
    }
    return {
      tokenize: details => tokenize(stripe, card, details),
      destroy: () => drawn.forEach(([element]) => element.destroy()),
    };
  }
}

async function tokenize(stripe: Stripe, card: StripeElement, { cardholderName, postalCode, merchantId }: CardDetails): Promise<PaymentToken> {
  const { paymentMethod, error } = await stripe.createPaymentMethod({
    type: 'card',
    card,
    billing_details: { name: cardholderName, address: { postal_code: postalCode } },
  });
  if (!paymentMethod) throw new RejectedDetails(error?.message ?? JSON.stringify(error));
  return { payment_gateway: 'stripe', payment_method_token: paymentMethod.id, payment_receiver: `${merchantId}_merchant` };
}
