/**
 * Typed messages between this window and its neighbours.
 *
 * A window that owns frames posts to all of them, any other window to the page that embeds it. Frames never
 * talk to each other; the main window relays. A message is heard only when it comes from the window itself,
 * from one of its registered frames or from its one embedder.
 */
import { embedderOrigin, hasNoEmbedder, isEmbedder } from './embedder';
import { type RegisteredFrame } from './iframes';
import { orvaliaWidget } from './orvalia_widget';
import { error_log, generateUniqueId } from './page_utilities';
import { onceInWindow } from './window_store';
import { logWithoutSecrets } from './without_secrets';

export type MessageListener = (data: unknown, sender: MessageEventSource | null) => void;

interface Message {
  type: string;
  data: unknown;
}

/** Outlives the script that made it: a second script of this window adds its listeners here. */
interface Channel {
  instanceId: string;
  listeners: Map<string, MessageListener[]>;
  /** Takes the answers to this window's calls, which have no listener of their own. */
  receiveAnswer?: (name: string, data: unknown) => boolean;
}

const PREFIX = 'orvalia:';

/** Tells nothing but that somebody is there, so it may go to an embedder whose origin the browser hides. */
const GREETING = 'innerIsReady_request';

function channel(): Channel {
  return onceInWindow('messages', () => {
    window.addEventListener('message', receive);
    return { instanceId: generateUniqueId(), listeners: new Map() };
  });
}

export function addListener(type: string, callback: MessageListener): void {
  const { listeners } = channel();
  const callbacks = listeners.get(type);
  if (callbacks) callbacks.push(callback);
  else listeners.set(type, [callback]);
  trace(`Set callback for message: ${type}`);
}

export function removeListener(type: string): void {
  channel().listeners.delete(type);
  trace(`Deleted the callback for message: ${type}`);
}

export function receiveAnswersWith(receiveAnswer: Channel['receiveAnswer']): void {
  channel().receiveAnswer = receiveAnswer;
}

export function post(type: string, data?: unknown, sameFrame = false): void {
  const message = { type: PREFIX + type, data };
  const frames = orvaliaWidget().iframes;
  if (sameFrame) {
    deliver(message, window, '/');
  } else if (frames?.length) {
    trace('Sending message to iframes:', message);
    postToFrames(message, frames);
  } else {
    trace('Sent message to parent:', message);
    postToParent(message);
  }
}

function postToFrames(message: Message, frames: RegisteredFrame[]): void {
  for (const frame of frames) {
    try {
      deliver(message, frame.window, frame.origin);
    } catch (error) {
      error_log(`[${channel().instanceId}] -> Failed sending the message to the frame:`, error);
    }
  }
}

function postToParent(message: Message): void {
  const origin = embedderOrigin();
  if (hasNoEmbedder()) deliver(message, window, '/');
  else if (origin) deliver(message, window.parent, origin);
  else if (origin === undefined && message.type === PREFIX + GREETING) deliver(message, window.parent, '*');
}

function deliver(message: Message, target: Window, origin: string): void {
  // Browsers look up a member of a foreign window slowly, so our own window's function does the posting.
  const send: (message: Message, origin: string) => void = window.postMessage;
  try {
    send.call(target, message, origin);
  } catch {
    // It holds functions, elements or other things that can't be copied; they stay behind.
    send.call(target, JSON.parse(JSON.stringify(message)), origin);
  }
}

function receive(event: MessageEvent): void {
  const message = event.data as Partial<Message> | null;
  if (!message?.type) return;
  const prefix = /orvalia:/i.exec(String(message.type));
  if (!prefix || !isTrusted(event)) {
    trace('Received suspicious message, ignoring:', message);
    return;
  }
  trace('Received message:', message);

  const name = prefix.input.slice(prefix.index + PREFIX.length);
  const { listeners, receiveAnswer } = channel();
  const callbacks = listeners.get(name);
  if (callbacks) {
    const data = message.data as { request_id?: string; same_frame?: boolean } | undefined;
    if (data?.request_id) data.same_frame = event.source === window;
    for (const callback of [...callbacks]) callback(data, event.source);
  } else if (!receiveAnswer?.(name, message.data)) {
    trace('callbacks', listeners);
    trace('The message type is not registered, ignoring');
  }
}

function isTrusted({ source, origin }: MessageEvent): boolean {
  if (source === window) return origin === window.origin;
  if (source === window.parent) return isEmbedder(origin);
  return orvaliaWidget().iframes?.some(frame => frame.window === source && frame.origin === origin) ?? false;
}

function trace(line: string, data?: unknown): void {
  logWithoutSecrets(`[${channel().instanceId}] -> ${line}`, data);
}

declare module './orvalia_widget' {
  interface OrvaliaUtils {
    messages: { post: typeof post; addListener: typeof addListener; removeListener: typeof removeListener };
  }
}

export function installMessages(): void {
  channel();
  orvaliaWidget().utils.messages = { post, addListener, removeListener };
}
