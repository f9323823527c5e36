import { isOn, storedJson } from '../core/stored';
import type { Tick, Ticks } from '../ui/fields/tick-list';
import type { Permit } from './permit';

/** What the custodian has people wear. Keys and labels are the server's, misspelt ones too. */
export const PROTECTION: readonly Tick[] = [
  { key: 'helmet', label: 'Helmet' },
  { key: 'hearing_protect', label: 'Hearing Protectors' },
  { key: 'respirator', label: 'Respirator' },
  { key: 'electric_gloves', label: 'Electric Gloves' },
  { key: 'safety_gloves', label: 'Safety Gloves' },
  { key: 'face_shild', label: 'Face Shield' },
  { key: 'safety_shoe', label: 'Safety Shoes' },
  { key: 'gum_boot', label: 'Gum Boots' },
  { key: 'safety_glasses', label: 'Safety Glasses' },
  { key: 'welder_apron', label: "Welder's Appron" },
  { key: 'protective_goggles', label: 'Protective Goggles' },
  { key: 'o2_clips', label: 'O2 Clip/ H2S Clip' },
  { key: 'safety_harness', label: 'Safety Harness' },
  { key: 'others', label: 'Other Safety Measures/ Equipments' },
];

/** What a permit says of it; nothing while no custodian has said, or when it can't be read. */
export function protectionOf({ individual_protection }: Permit): { worn: Ticks; others: string } | undefined {
  const stored = storedJson<Record<string, unknown>>(individual_protection);
  if (!stored) return undefined;
  // Here alone a flag may be a "Yes" too.
  const isWorn = (flag: unknown) => flag === 'Yes' || isOn(flag);
  return {
    worn: Object.fromEntries(PROTECTION.map(({ key }) => [key, isWorn(stored[key])])),
    others: String(stored['others_equip'] ?? ''),
  };
}

/** The same as it is sent. */
export const protectionRecord = (worn: Ticks, others: string) => ({
  ...Object.fromEntries(PROTECTION.map(({ key }) => [key, Number(!!worn[key])])),
  others_equip: others,
});
