import { execFileSync } from 'node:child_process';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

const onPath = (name: string): string | undefined => {
  try {
    return execFileSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' }).trim();
  } catch {
    return undefined;
  }
};

/** The browser that CHROMIUM names, else the first one on the PATH. */
export const findBrowser = (): string | undefined =>
  process.env['CHROMIUM'] ?? names.map(onPath).find((path) => path);
