import { hear } from './hear.ts';

const queue = ((window as Window & { dataLayer?: ArrayLike<unknown>[] }).dataLayer ??= []);
const waiting = queue.splice(0);
queue.push = (...commands) => {
  for (const command of commands) hear('google', command);
  return 0;
};
queue.push(...waiting);
