/** Amounts travel as dollars with a fraction. Sums are made in whole cents, where nothing drifts. */
export type Cents = number;

/** Anything that is not an amount counts as nothing. */
export function cents(dollars: unknown): Cents {
  // 1.005 * 100 is 100.49999999999999; 12 digits are exact for any price.
  const amount = Number((Number(dollars) * 100).toPrecision(12));
  return Number.isFinite(amount) ? Math.round(amount) : 0;
}

export function dollars(amount: Cents): number {
  return amount / 100;
}
