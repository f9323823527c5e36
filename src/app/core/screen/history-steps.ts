/**
 * Takes each step through the browser's history first, and can keep it from all others. Loaded with `main.ts`, since a
 * listener on the window has to come before Angular's own to be ahead of it.
 */
export const historySteps: { guard?: (step: PopStateEvent) => void } = {};

window.addEventListener('popstate', (step) => historySteps.guard?.(step));
