import { type ChildProcess } from 'node:child_process';

const children = new Set<ChildProcess>();
let isListening = false;

/** A command that is stopped, by a signal too, takes along what it has started. */
export function endWithUs<Child extends ChildProcess>(child: Child): Child {
  children.add(child);
  child.on('exit', () => children.delete(child));
  if (!isListening) {
    isListening = true;
    process.on('exit', () => children.forEach(running => running.kill()));
    for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => process.exit(1));
  }
  return child;
}
