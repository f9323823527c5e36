import { within } from '../within';

/** What opens over a page, and how it comes and goes, in the names of Ionic's events. */
const overlays = ['ionAlert', 'ionActionSheet', 'ionModal', 'ionPopover'];
const moves = ['Present', 'Dismiss'];

/**
 * A second tap of the same finger lands on whatever has just come into the place: on the first name of a list, or on
 * the shade around a question, which counts as a "no". So nothing takes a tap while an overlay opens or closes, half
 * a second at least.
 */
export function shieldFromSecondTaps(): void {
  const { body } = document;
  let moving = 0;
  const shield = async ({ target }: Event, end: string) => {
    moving++;
    body.classList.add('takes-no-tap');
    const ended = new Promise((resolve) => target?.addEventListener(end, resolve, { once: true }));
    // Ionic doesn't tell the end of a movement that it breaks off.
    await Promise.all([new Promise((resolve) => setTimeout(resolve, 500)), within(2000, ended)]);
    if (!--moving) body.classList.remove('takes-no-tap');
  };
  for (const overlay of overlays) {
    for (const move of moves) {
      document.addEventListener(
        `${overlay}Will${move}`,
        (event) => void shield(event, `${overlay}Did${move}`),
      );
    }
  }
}
