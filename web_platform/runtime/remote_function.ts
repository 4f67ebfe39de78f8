/** Named request and answer calls between windows. */
export declare function register(name: string, handler: (data: unknown) => unknown, sameFrame?: boolean): void;
export declare function call(name: string, data?: unknown, sameFrame?: boolean): Promise<unknown>;
export declare function notify(name: string, data?: unknown, sameFrame?: boolean): void;
