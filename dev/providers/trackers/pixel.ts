import { hear } from './hear.ts';

interface Pixel {
  callMethod?: (...command: unknown[]) => void;
  queue: ArrayLike<unknown>[];
}

const { fbq } = window as unknown as { fbq: Pixel };
fbq.callMethod = (...command) => hear('facebook', command);
for (const command of fbq.queue.splice(0)) hear('facebook', command);
