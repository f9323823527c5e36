import { defineConfig } from 'vitest/config';

// Some tests replace whole modules: none may get what another file has loaded before.
export default defineConfig({ test: { isolate: true } });
