// Draws the icons and splash screens of the Android and iOS projects, each as large as the file that is there.
// Run after a change of the logo: node src/theme/pictures/render-native.mjs [path of a Chromium]
import { readFile, readdir } from 'node:fs/promises';
import { chromium } from '@playwright/test';

const root = `${import.meta.dirname}/../../..`;
const logo = await readFile(`${import.meta.dirname}/logo.svg`, 'utf8');
const green = '#307268';
/** The sign in front of the name, in white; it takes the given share of the shorter side. */
const sign = (share) =>
  logo
    .replace('viewBox="0 0 216 64"', `viewBox="5 6 52 52" style="width: ${share}vmin"`)
    .replace(/<g stroke="#183934">.*?<\/g>/s, '')
    .replaceAll(green, '#fff');

/** The first that fits a file's path. Android cuts its own shape out of the middle two thirds of a foreground. */
const kinds = [
  { name: /ic_launcher_foreground\.png$/, picture: sign(44), isClear: true },
  { name: /ic_launcher_round\.png$/, picture: sign(62), color: green, radius: 50, isClear: true },
  { name: /ic_launcher\.png$/, picture: sign(66), color: green, radius: 20, isClear: true },
  { name: /AppIcon.*\.png$/, picture: sign(66), color: green },
  { name: /splash.*\.png$/, picture: logo, color: '#fff' },
];

const browser = await chromium.launch({ executablePath: process.argv[2] });
const page = await browser.newPage();
for (const folder of ['android/app/src/main/res', 'ios/App/App/Assets.xcassets']) {
  for (const file of await readdir(`${root}/${folder}`, { recursive: true })) {
    const kind = kinds.find(({ name }) => name.test(file));
    if (!kind) continue;
    const { picture, color = 'none', radius = 0, isClear = false } = kind;
    const path = `${root}/${folder}/${file}`;
    const header = await readFile(path);
    await page.setViewportSize({ width: header.readUInt32BE(16), height: header.readUInt32BE(20) });
    await page.setContent(
      `<style>
        body { margin: 0 }
        div { height: 100vh; display: grid; place-items: center }
        svg { width: 40vmin }
      </style>
      <div style="background: ${color}; border-radius: ${radius}%">${picture}</div>`,
    );
    await page.screenshot({ path, omitBackground: isClear });
  }
}
await browser.close();
