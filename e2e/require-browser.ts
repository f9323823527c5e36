import { execSync } from 'node:child_process';
import { findBrowser } from './browser';

// Playwright's own browser download fails behind many company networks; the system's package doesn't.
if (!findBrowser() && process.getuid?.() === 0) {
  try {
    execSync('apt-get update -qq && apt-get install -y -qq chromium', { stdio: 'inherit' });
  } catch {
    // Said below.
  }
}

if (!findBrowser()) {
  console.error('The journeys need Chromium: install it, or name its program in CHROMIUM.');
  process.exit(1);
}
