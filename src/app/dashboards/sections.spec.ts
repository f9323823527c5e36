import { AccessFlags } from '../core/access-flags';
import { openSection } from './sections';

it.each<[string, string | null, AccessFlags, string | undefined]>([
  ['the first on offer', '0', { ir_selected: 1, sd_selected: '1' }, 'SD'],
  ['the remembered one', '8', { ir_selected: 1, sd_selected: 1 }, 'IR'],
  ['the first again when its feature is off', '3', { ir_selected: 1, work_permit_selected: 0 }, 'IR'],
  ['the one that another feature keeps', '7', { observation3_selected: 1 }, 'UA-UC'],
  ['none when nothing is on', '1', {}, undefined],
])('opens %s', (_, remembered, flags, name) => {
  expect(openSection(remembered, flags)?.name).toBe(name);
});
