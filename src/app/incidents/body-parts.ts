import { comparable } from '../core/texts';

type Names = readonly string[];

const sides = (...names: string[]) => names.flatMap((name) => [`Left ${name}`, `Right ${name}`]);
const whole = (...segments: string[]): Record<string, Names> =>
  Object.fromEntries(segments.map((segment) => [segment, []]));
const arm = (side: string) => ['elbow', 'forearm', 'wrist'].map((name) => `${side} ${name}`);
const hand = (side: string) =>
  ['thumb', 'index finger', 'middle finger', 'ring finger', 'little finger'].map((name) => `${side} ${name}`);
const limbs = 'Trunk and one or more limbs One upper limb and one lower limb or more than two limbs';

/** Body parts, their segments and the areas of these. Some names end in a blank: the server knows them so. */
const body: Record<string, Record<string, Names>> = {
  Head: { 'Cranium region': ['Skull Brain', 'Scalp'] },
  Face: {
    Forehead: ['Left side of forehead', 'Right side of forehead'],
    Eyes: ['Left eye', 'Right eye', 'including orbit and optic nerve'],
    Ears: sides('ear'),
    Nose: [],
    Mouth: ['including lips, teeth and tongue '],
  },
  Neck: whole('Throat', 'Cervical Vertebrae'),
  Shoulders: whole(...sides('shoulder')),
  Arms: {
    'Left arm': arm('Left'),
    'Right arm': arm('Right'),
    'Left hand': hand('Left'),
    'Right hand': hand('Right'),
  },
  Chest: {},
  Abdomen: {},
  Back: {},
  Hips: whole(...sides('hip')),
  Buttocks: {},
  Genitals: {},
  Thighs: whole(...sides('thigh')),
  Knees: whole(...sides('knee')),
  Calves: whole(...sides('calf')),
  Ankles: whole(...sides('ankle')),
  Feet: { 'Left foot': ['Left toes'], 'Right foot': ['Right toes'] },
  'Multiple Locations': {
    'Head and trunk': ['Head and trunk'],
    'Head and one or more limbs': ['Head and one or more limbs '],
    [limbs]: [`${limbs} `],
    'Other multiple locations': ['Multiple Locations'],
  },
  'Circulatory system': {},
  'Respiratory system ': {},
  'Digestive system': {},
  'Nervous system ': {},
  'Unspecified Location of Injury ': {},
};

const segments: Record<string, Names> = Object.assign({}, ...Object.values(body));

/** Records may have lost the blanks. */
const under = <Below>(tree: Record<string, Below>, names: Names): Below[] =>
  names.flatMap((name) =>
    Object.entries(tree).flatMap(([key, below]) => (comparable(key) === comparable(name) ? [below] : [])),
  );

export const bodyParts: Names = Object.keys(body);
export const segmentsOf = (parts: Names): Names => under(body, parts).flatMap(Object.keys);
export const bodyAreasOf = (chosen: Names): Names => under(segments, chosen).flat();
