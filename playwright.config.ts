import { defineConfig } from '@playwright/test';
import { findBrowser } from './e2e/browser';

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  workers: 4,
  // A busy machine can hand a tap over late. What passes only then is listed as flaky, and wants a look.
  retries: process.env['CI'] ? 1 : 0,
  // Long forms rest half a second at each list and step.
  timeout: 180_000,
  // Small machines start the app slowly.
  expect: { timeout: 20_000 },
  reporter: [['list']],
  use: {
    launchOptions: { executablePath: findBrowser() },
    viewport: { width: 412, height: 892 },
    hasTouch: true,
    isMobile: true,
    // The sample plants' zone, and not UTC, so that a time written without its zone shows.
    timezoneId: 'Asia/Kolkata',
    locale: 'en-US',
    geolocation: { latitude: 22.35, longitude: 82.68 },
    permissions: ['geolocation'],
    trace: 'retain-on-failure',
  },
});
