import { Component, booleanAttribute, computed, input, model } from '@angular/core';
import { firesInput } from '../core/screen/entries';

/** A part of the drawing, with its outline or with the part of the other side that it mirrors. */
interface Region {
  /** As it is stored. */
  id: string;
  outline?: string;
  mirrors?: string;
}

/** The person faces us, so that their left is on our right. Where two regions meet, the later one lies on top. */
const front: Region[] = [
  { id: 'head', outline: 'M17 1C21 1 23 3.5 23 7L22.5 8Q17 5 11.5 8L11 7C11 3.5 13 1 17 1Z' },
  { id: 'face', outline: 'M11.5 8Q17 5 22.5 8C22.5 12.5 20 15.5 17 15.5S11.5 12.5 11.5 8Z' },
  { id: 'neck', outline: 'M13.8 14Q17 17 20.2 14V17.7L23 19.3Q17 21.5 11 19.3L13.8 17.7Z' },
  { id: 'shoulder-left', outline: 'M23 19.3C27 20 30 21.5 30.5 27Q27.5 25.5 24.6 27Q24 22.5 19 20.5Z' },
  { id: 'shoulder-right', mirrors: 'shoulder-left' },
  { id: 'arm-left', outline: 'M24.6 27Q27.5 25.5 30.5 27L31.3 38H26Z' },
  { id: 'forearm-left', outline: 'M26 38H31.3L32 50.5H27.5Z' },
  { id: 'arm-right', mirrors: 'arm-left' },
  { id: 'forearm-right', mirrors: 'forearm-left' },
  { id: 'chest-left', outline: 'M17 20.6L19 20.4Q24 22.5 24.6 27V31Q21 33.8 17 32.5Z' },
  { id: 'chest-right', mirrors: 'chest-left' },
  { id: 'belly-left', outline: 'M20.5 39.2Q22.5 39 24 38Q23.4 42 24.6 46.5L20.5 48.5Z' },
  { id: 'ribs-left', outline: 'M17 32.5Q21 33.8 24.6 31L24 38Q20.5 39.6 17 39.2Z' },
  { id: 'belly-right', mirrors: 'belly-left' },
  { id: 'belly', outline: 'M13.5 39.2Q17 39.4 20.5 39.2V47.5Q17 50 13.5 47.5Z' },
  { id: 'ribs-right', mirrors: 'ribs-left' },
  { id: 'thigh-left', outline: 'M20.4 48.5L24.6 46.5Q26.6 54 25 65H21Q22 56 20.4 48.5Z' },
  { id: 'innerthigh-left', outline: 'M20.4 48.2Q22 56 21 65H17.8L18.1 54.2Z' },
  { id: 'feet-left', outline: 'M18.8 84.5H23.2L25.8 89.5Q22.5 92 18.3 91Z' },
  { id: 'calf-left', outline: 'M18 70.5H24.6Q25.2 77 23.2 85H18.8Q17.4 77 18 70.5Z' },
  { id: 'knee-left', outline: 'M17.8 64.5Q21.4 63 25 64.5L24.6 71Q21.2 72.5 18 71Z' },
  { id: 'thigh-right', mirrors: 'thigh-left' },
  { id: 'genitalia', outline: 'M13.6 47.6Q17 50 20.4 47.6L18.2 54Q17 55.5 15.8 54Z' },
  { id: 'innerthigh-right', mirrors: 'innerthigh-left' },
  { id: 'right-feet', mirrors: 'feet-left' },
  { id: 'calf-right', mirrors: 'calf-left' },
  { id: 'knee-right', mirrors: 'knee-left' },
  { id: 'elbow-right', mirrors: 'elbow-left' },
  { id: 'hand-right', mirrors: 'hands-left' },
  { id: 'elbow-left', outline: 'M25.5 35Q28.5 33.5 31.6 35L32.2 41.5Q29 43 26 41.5Z' },
  { id: 'hands-left', outline: 'M27.4 50H32.2L32.8 55Q32 59.5 29.5 59.8Q27 58.5 27.2 54Z' },
];

/** Seen from behind, so that their left is on our left. */
const back: Region[] = [
  {
    id: 'armback-left',
    outline:
      'M45.6 19.3C41.6 20 38.6 21.5 38.1 27L36.4 50.5L35.8 55Q36.6 59.5 39.1 59.8Q41.6 58.5 41.4 54L44 27Z',
  },
  {
    id: 'leg-left',
    outline:
      'M43.6 56.5Q47.7 59 51.3 56L50.6 71Q51.2 77 49.8 85L50.3 91Q46.1 92 42.8 89.5L45.4 85Q43.4 77 44 71L43.6 65Q42.9 60 43.6 56.5Z',
  },
  {
    id: 'buttock',
    outline: 'M44 46Q51.6 48.5 59.2 46Q60.8 52 59.6 56.5Q55.5 59 51.6 56Q47.7 59 43.6 56.5Q42.4 52 44 46Z',
  },
  { id: 'loin', outline: 'M44.6 39.5H58.6Q58.2 43 59.2 46.2Q51.6 49 44 46.2Q45 43 44.6 39.5Z' },
  { id: 'column', outline: 'M49.6 19H53.6V45Q51.6 47 49.6 45Z' },
  {
    id: 'head-back',
    outline: 'M51.6 1C55.6 1 57.6 3.5 57.6 7.5S55 15 51.6 15S45.6 11.5 45.6 7.5S47.6 1 51.6 1Z',
  },
  { id: 'nape', outline: 'M48.4 13.5Q51.6 16 54.8 13.5V17.7L57.6 19.3Q51.6 21.5 45.6 19.3L48.4 17.7Z' },
  { id: 'armback-right', mirrors: 'armback-left' },
  { id: 'leg-right', mirrors: 'leg-left' },
  { id: 'back-right', mirrors: 'back-left' },
  { id: 'clavicule-right', mirrors: 'clavicule-left' },
  { id: 'back-left', outline: 'M49.6 20.4L45.6 19.3Q44.4 22.5 44 27L44.6 39.7H49.6Z' },
  { id: 'clavicule-left', outline: 'M49.6 20.4L45.5 19.3L44.7 24L49.6 35Z' },
];

const draw = (view: Region[], flip: string) =>
  view.map(({ id, outline, mirrors }) => ({
    id,
    outline: outline ?? view.find((region) => region.id === mirrors)!.outline,
    flip: mirrors && flip,
  }));

const regions = [...draw(front, 'matrix(-1 0 0 1 34 0)'), ...draw(back, 'matrix(-1 0 0 1 103.2 0)')];

/** A region for people to read: "Shoulder left". */
export const partName = (region: string): string =>
  region.charAt(0).toUpperCase() + region.slice(1).replace('-', ' ');

/** A human body from the front and from behind, with what is injured in red. */
@Component({
  selector: 'app-body-figure',
  template: `
    <svg viewBox="0 0 68.6 92.6" [attr.role]="locked() ? 'img' : 'group'" [attr.aria-label]="summary()">
      @for (region of regions; track region.id) {
        <path
          [attr.d]="region.outline"
          [attr.transform]="region.flip"
          [attr.role]="locked() ? null : 'checkbox'"
          [attr.tabindex]="locked() ? null : 0"
          [attr.aria-label]="locked() ? null : partName(region.id)"
          [attr.aria-checked]="locked() ? null : marked().includes(region.id)"
          [class.marked]="marked().includes(region.id)"
          (click)="toggle(region.id)"
          (keydown.space)="$event.preventDefault(); toggle(region.id)"
        />
      }
    </svg>
  `,
  styles: `
    svg {
      display: block;
      height: 350px;
      max-width: 100%;
      margin: 0 auto;
    }

    path {
      fill: #ccc;
      stroke: var(--app-surface);
      stroke-width: 0.4;
      /* Else the browser puts a thick one round what was tapped. */
      outline: none;
    }

    .marked {
      fill: red;
    }

    /* In units of the drawing. */
    path:focus-visible {
      outline: 0.8px solid var(--ion-color-primary);
      outline-offset: 0;
    }
  `,
})
export class BodyFigure {
  /** The regions that are injured, in the order in which they were tapped. */
  readonly marked = model.required<readonly string[]>();
  /** To look at only. */
  readonly locked = input(false, { transform: booleanAttribute });

  private readonly fireInput = firesInput();
  protected readonly regions = regions;
  protected readonly partName = partName;
  protected readonly summary = computed(() => `Body Parts: ${this.marked().map(partName).join(', ')}`);

  protected toggle(region: string): void {
    if (this.locked()) return;
    this.marked.update((marked) =>
      marked.includes(region) ? marked.filter((one) => one !== region) : [...marked, region],
    );
    this.fireInput();
  }
}
