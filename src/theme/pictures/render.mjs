// Draws the pictures of this folder into src/assets/imgs, four times as large as they are shown.
// Run after a change: node src/theme/pictures/render.mjs [path of a Chromium]
import { readFile, readdir } from 'node:fs/promises';
import { chromium } from '@playwright/test';

const browser = await chromium.launch({ executablePath: process.argv[2] });
const page = await browser.newPage({ deviceScaleFactor: 4 });
for (const file of await readdir(import.meta.dirname)) {
  if (!file.endsWith('.svg')) continue;
  const svg = await readFile(`${import.meta.dirname}/${file}`, 'utf8');
  const [, width, height] = svg.match(/viewBox="0 0 (\d+) (\d+)"/).map(Number);
  await page.setViewportSize({ width, height });
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${svg}`);
  const name = file === 'noimage.svg' ? 'noimage.jpg' : file.replace('.svg', '.png');
  await page.screenshot({ path: `${import.meta.dirname}/../../assets/imgs/${name}`, omitBackground: true });
}
await browser.close();
