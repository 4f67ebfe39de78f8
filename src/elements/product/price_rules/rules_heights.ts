import { windowState } from '../../../platform/window/window_store';

/** Option -> how high its prices by quantity have been shown on this page, 0 where it has none. Their place is kept free while they come again. */
export const rulesHeights = windowState('heights of price rules', () => new Map<string, number>());

/** The longest that the cart button waits for the prices by quantity, which stand above it and would push it down. */
export const RULES_PATIENCE_MS = 1500;
