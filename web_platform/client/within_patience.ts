const PATIENCE_MS = 20_000;

/** A request that hangs must not hold back what the shopper does next. */
export function withinPatience<Answer>(request: PromiseLike<Answer>, patienceMs = PATIENCE_MS): Promise<Answer> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The server did not answer in time.')), patienceMs);
    request.then(resolve, reject).then(() => clearTimeout(timer));
  });
}
