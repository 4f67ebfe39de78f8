/** Somebody at a browser, whichever it is. Each step waits until the page lets it be done. */
export interface Visitor {
  open(address: string): Promise<void>;
  /** A button, by a part of its text. */
  press(text: string): Promise<void>;
  /** Fills the field and presses Enter. */
  enter(field: 'email' | 'password', text: string): Promise<void>;
  /** Waits until the page says it. */
  read(text: string): Promise<void>;
  /** Closes the browser and opens it again, with what it has kept on disk. */
  restart(): Promise<void>;
  leave(): Promise<void>;
}
