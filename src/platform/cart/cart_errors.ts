/** Told apart by their `name`, also after they have crossed a window. */
export class OutOfStockError extends Error {
  override readonly name = 'OutOfStockError';
}

export class MultipleMerchantsError extends Error {
  override readonly name = 'MultipleMerchantsError';
}
