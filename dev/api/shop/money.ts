/** Amounts are counted in whole cents and leave as dollars. */
export type Cents = number;

export function cents(dollars: number): Cents {
  return Math.round(dollars * 100);
}

export function dollars(amount: Cents): number {
  return amount / 100;
}

/** A share of an amount, rounded half up to a cent: 8875 hundred-thousandths are 8.875 %. */
export function share(amount: Cents, hundredThousandths: number): Cents {
  return Math.floor((amount * hundredThousandths + 50_000) / 100_000);
}
