import { TestBed } from '@angular/core/testing';
import { LocalStore } from '../../core/local-store';
import type { Observation } from '../../core/wire/rows/observations';
import { generation1 } from '../gen1/generation-1';
import { generation2 } from '../gen2/generation-2';
import { generation3 } from '../gen3/generation-3';
import { CardSettings } from './list-settings';
import { ObservationCard } from './observation-card';

const ago = (days: number) => new Date(Date.now() - (days + 0.5) * 86_400_000).toISOString();

const row = {
  id: 1,
  status: 'open',
  severity: 'High',
  what_happned: 'Unsafe Act',
  employee_ref_id: 7,
  created_at: ago(9),
  updated_at: ago(8),
  org_a_date_time: ago(5),
  plant_a_date_time: ago(2),
} as Observation;

function card(settings: CardSettings, own: Partial<Observation>): HTMLElement {
  const fixture = TestBed.createComponent(ObservationCard);
  fixture.componentRef.setInput('settings', settings);
  fixture.componentRef.setInput('row', { ...row, ...own });
  fixture.componentRef.setInput('dateText', '');
  fixture.detectChanges();
  return fixture.nativeElement;
}

describe('ObservationCard', () => {
  const { userList, adminList, severityList } = generation1;

  it.each([
    [userList, 'open', 'Open from last 9 days'],
    [userList, 'in progress', 'In Progress from last 2 days'],
    [userList, 'review', 'Review from last 8 days'],
    [userList, 'close', 'Issue closed'],
    [severityList, 'review', 'Review from last 0 days'],
    [generation2.userList, 'in progress', 'In Progress from last 5 days'],
    [generation2.adminList, 'review', 'Review from last 2 days'],
    [generation3.userList, 'in process', 'In Process from last 0 days'],
    [generation3.adminList, 'close', 'Issue Closed'],
  ])('tells for how long a status has held', (settings, status, line) => {
    expect(card(settings, { status }).textContent?.replace(/\s+/g, ' ')).toContain(line);
  });

  it('tells nothing more of a review to administrators of generation 1, nor of an old closed one', () => {
    expect(card(adminList, { status: 'review' }).textContent).not.toContain('from last');
    const old = card(generation3.adminList, { status: 'closed' }).textContent;
    expect(old).not.toMatch(/Issue|from last/);
    expect(old).toContain('Closed');
  });

  it('says nothing in place of what a row lacks', () => {
    const row = { status: 'paused', incident_description: 'null', description: null } as object;
    expect(card(generation2.userList, row).textContent).not.toMatch(/Paused|days|null/);
    expect(generation2.userList.dateText({ date_time: null } as never, '')).toBe('');
  });

  it.each([
    ['the reporter', generation3.userList, '7', '1', {}, true],
    ['the reporter, once it is assigned', generation3.userList, '7', '1', { assigned3_to: 8 }, false],
    ['the reporter, once it is worked on', generation3.userList, '7', '1', { status: 'in progress' }, false],
    ['the reporter of generation 1', userList, '7', '1', {}, false],
    ['another user', generation2.userList, '9', '1', {}, false],
    ['the safety officer of generation 2.0', generation2.adminList, '9', '5', {}, true],
    ['the safety officer of generation 3', generation3.adminList, '9', '5', {}, false],
  ])('lets only the right people edit: %s', (_who, settings, userId, role, own, may) => {
    const store = TestBed.inject(LocalStore);
    store.set('user_id', userId);
    store.set('user_role', role);
    expect(!!card(settings, own).querySelector('[aria-label=Edit]')).toBe(may);
  });

  it.each([
    [
      { Incident_desc_type: 1, incident_description: 'pressure <5 bar', description: 'Oil' },
      'pressure <5 bar',
    ],
    [
      { Incident_desc_type: '0', incident_description: 12, description: 'Oil on the floor' },
      'Oil on the floor',
    ],
  ])('describes with the reporter’s own words or the listed ones', (own, text) => {
    expect(card(generation2.userList, own).textContent).toContain(text);
  });
});
