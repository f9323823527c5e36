import { defineConfig } from '@playwright/test';
import { findBrowser } from './e2e/browser';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  workers: 4,
  timeout: 60_000,
  reporter: [['list']],
  use: {
    launchOptions: { executablePath: findBrowser() },
    viewport: { width: 412, height: 892 },
    hasTouch: true,
    isMobile: true,
    // The sample plants' zone, and not UTC, so that a time written without its zone shows.
    timezoneId: 'Asia/Kolkata',
    locale: 'en-US',
    trace: 'retain-on-failure',
  },
});
