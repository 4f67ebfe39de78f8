import { inject, linkedSignal, type Signal } from '@angular/core';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { MessageService } from '../../../common/dialogs/message_service';
import { Messages } from '../../../common/host/messages';
import { formatPrice } from '../../../common/products/format_price';
import { corporateOrders } from '../../../platform/client/calls/corporate_order_calls';
import { type CorporateOrderRecord } from '../../../platform/records/corporate_order_records';
import { type Id } from '../../../platform/records/product_records';
import { sameId } from '../../../platform/records/same_id';
import { type CorporateOrder } from '../corporate_order';
import { type CorporateOrderRecipient } from '../corporate_order_recipient';
import { type LineProblem, type RecipientsFile } from './recipients_file';

/** Who gets the order, at the server and on the page. */
export class OrderRecipients {
  private readonly calls = corporateOrders(inject(SarvikApiService));
  private readonly messages = inject(Messages);
  private readonly questions = inject(MessageService);
  /** Lines of the file uploaded last that the customer should check. */
  readonly fileProblems = linkedSignal<unknown, readonly LineProblem[]>({ source: () => this.order(), computation: () => [] });

  constructor(
    private readonly merchantId: Signal<Id | undefined>,
    private readonly order: Signal<CorporateOrder | undefined>,
  ) {}

  /** False when there are none, which the customer is told. */
  confirm(): boolean {
    const hasReceivers = Boolean(this.order()?.getReceivers().length);
    if (!hasReceivers) this.messages.showError('Add recipients to continue');
    return hasReceivers;
  }

  /** `isAsked`: by the customer himself, who wants to hear of it also when there is nothing new. */
  save(recipient: CorporateOrderRecipient, isAsked = false): Promise<boolean> {
    const order = this.order();
    const mustSave = isAsked && !recipient.isPending;
    if (!order || recipient.isBeingRemoved()) return Promise.resolve(false);
    // One more would make a placed order dearer, which takes a press that has shown by how much.
    if (!order.isDraft && recipient.id === '') {
      if (isAsked) this.messages.show('Press "Change Order" in the last step to order this gift');
      return Promise.resolve(true);
    }
    return recipient.saving.run(async () => {
      if (!mustSave && !recipient.hasChanges) return true;
      const { id } = recipient;
      try {
        await this.store(order, recipient);
        this.messages.show(id ? 'Recipient updated' : 'Recipient created');
        return true;
      } catch {
        this.messages.showError(`could not ${id ? 'update' : 'create'} recipient, please try again`);
        return false;
      }
    });
  }

  async store(order: CorporateOrder, recipient: CorporateOrderRecipient): Promise<void> {
    const { id, texts } = recipient;
    const record = recipient.toRecord();
    const saved = await this.change(
      order,
      () => (id ? this.calls.updateRecipient(this.merchantId(), order.id, id, record) : this.calls.createRecipient(this.merchantId(), order.id, record)),
      stored => (id ? undefined : order.findNewcomer(stored, texts)),
    );
    recipient.takeSaved(saved, texts);
  }

  /** A placed order is to have so many recipients from now on. True once the customer has seen what it comes to, and agrees. */
  private async agreesTo(order: CorporateOrder, recipients: (now: number) => number): Promise<boolean> {
    if (order.isDraft) return true;
    const { recipients: stored = [], ...fields } = await this.calls.get(this.merchantId(), order.id);
    order.updateProducts(fields);
    const count = recipients(stored.length);
    const [before, after] = [stored.length, count].map(number => formatPrice(order.placedTotal(number)));
    const question = `Your order comes to ${after} for ${count === 1 ? 'one recipient' : `${count} recipients`} then, and not to ${before}. Change it?`;
    return this.questions.confirm(question, { yes: 'Change Order', no: 'Back' });
  }

  /** The removals under way. Each answers whether it has succeeded. */
  private readonly removals = new Set<Promise<boolean>>();

  async remove(recipient: CorporateOrderRecipient): Promise<void> {
    const order = this.order();
    if (!order || recipient.isPending) return;
    const removal = this.takeOut(recipient, order);
    this.removals.add(removal);
    await removal;
    this.removals.delete(removal);
  }

  private async takeOut(recipient: CorporateOrderRecipient, order: CorporateOrder): Promise<boolean> {
    if (recipient.id) {
      recipient.isBeingRemoved.set(true);
      try {
        if (!(await this.agreesTo(order, now => now - 1))) return false;
        await this.change<unknown>(
          order,
          () => this.calls.deleteRecipient(this.merchantId(), order.id, recipient.id),
          ({ recipients }) => (recipients && !recipients.some(({ id }) => sameId(id, recipient.id))) || undefined,
        );
        this.messages.show('Recipient removed');
      } catch {
        this.messages.showError('Could not remove recipient, please try again');
        return false;
      } finally {
        recipient.isBeingRemoved.set(false);
      }
    }
    order.setRecipients(order.getRecipients().filter(({ key }) => key !== recipient.key));
    return true;
  }

  /** Puts those of a file in the place of all others. False when the customer doesn't want to pay for them. */
  async upload(order: CorporateOrder, { recipients, problems }: RecipientsFile): Promise<boolean> {
    if (!(await this.agreesTo(order, () => recipients.length))) return false;
    // A recipient who was saved later would come on top.
    await Promise.all(order.getRecipients().map(({ saving }) => saving.isRunning() && saving.finish()));
    const before = new Set(order.getRecipients().map(({ id }) => String(id)));
    const uploaded = await this.change(
      order,
      () => this.calls.uploadRecipients(this.merchantId(), order.id, recipients),
      stored => {
        const { recipients: newcomers = [] } = stored;
        return newcomers.length === recipients.length && !newcomers.some(({ id }) => before.has(String(id))) ? stored : undefined;
      },
    );
    order.update(uploaded);
    this.fileProblems.set(problems);
    return true;
  }

  /** Once the server has everybody whom the customer sees, and nobody whom he has taken off the list. */
  async areStored(order: CorporateOrder): Promise<boolean> {
    if ((await Promise.all(this.removals)).includes(false)) return false;
    const unsaved = order.getRecipients().filter(recipient => recipient.isPending || recipient.hasChanges);
    const areSaved = await Promise.all(unsaved.map(recipient => this.save(recipient)));
    if (areSaved.includes(false)) return false;
    if (!order.hasRecipients()) this.messages.showError('Add recipients to continue');
    return order.hasRecipients();
  }

  /** Whoever picks the gift up needs none. */
  mayLackAddresses(order: CorporateOrder): Promise<boolean> | true {
    const [first, ...others] = order.getReceivers().filter(({ texts }) => !texts.street_address.trim());
    if (!first) return true;
    const name = first.texts.name || first.texts.email || 'One recipient';
    const who = others.length ? `${name} and ${others.length} more have` : `${name} has`;
    return this.questions.confirm(`${who} no address. Place the order all the same?`, { yes: 'Place Order', no: 'Back' });
  }

  /**
   * When a change fails, only its answer may be lost: `find` looks for what has become of it. Sent once more, it would be a second
   * gift, or refused for ever.
   */
  private async change<Answer>(order: CorporateOrder, send: () => PromiseLike<Answer>, find: (stored: CorporateOrderRecord) => Answer | undefined) {
    try {
      return await send();
    } catch (failure) {
      const found = await this.calls.get(this.merchantId(), order.id).then(find, () => undefined);
      if (found === undefined) throw failure;
      return found;
    }
  }
}
