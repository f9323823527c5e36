/*
 * Runs the same three checks on the detail pages of three generations. `view` builds a page on
 * canned answers with a single record that fills the plant's and the organisation's fields
 * differently, so the expected values reveal which of them a page reads for which step.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import IncResponsePage from './gen1/inc-response.page';
import Viewuauc2Page from './gen2/viewuauc2.page';
import Viewuauc3Page from './gen3/viewuauc3.page';

/**
 * The extra half day keeps the moment away from a day's boundary: `daysAgo(1)` lies 36 hours back
 * and counts as 1 full day, however long the test takes.
 */
const daysAgo = (days: number) => new Date(Date.now() - (days + 0.5) * 86_400_000).toISOString();

/**
 * Leaving out `status` gives a record that lacks it. The promise resolves with the page's element
 * once the description appears in its text, which shows that the record has been loaded and drawn.
 */
async function view(page: Type<unknown>, status?: string): Promise<HTMLElement> {
  const details = {
    status,
    description: 'pressure <5 bar',
    images_by_plant_a: '/plant.png',
    images_by_org_a: '/org.png',
    plant_a_date_time: daysAgo(1),
    org_a_date_time: daysAgo(2),
  };
  const answer = () => Promise.resolve({ data: [details] });
  const none = () => Promise.resolve({ data: [] });
  // `keyof RestApi` makes the compiler reject a method name that the real class doesn't have.
  const api: Partial<Record<keyof RestApi, unknown>> = {
    nodeGetIncDetailsObs2: answer,
    nodeGetIncDetailsObs3: answer,
    // The report's own picture comes from this request, not from the record.
    nodeGetIncImages: () => Promise.resolve({ data: [{ name: '/report.png' }] }),
    getDescriptionPerSeverity: none,
    getObservationAssigned2ID: none,
    getUAUC3Assigned2ID: none,
    getNodeEMPList: none,
  };
  // `Overlays` is an empty object, so a page that called one of its methods here would throw.
  TestBed.configureTestingModule({
    providers: [provideRouter([]), { provide: RestApi, useValue: api }, { provide: Overlays, useValue: {} }],
  });
  const fixture = TestBed.createComponent(page);
  await vi.waitFor(() => expect(fixture.nativeElement.textContent).toContain(details.description));
  return fixture.nativeElement;
}

// The generations keep the pictures and times of a step in different fields.
describe.each([
  { generation: '1', page: IncResponsePage, pictures: ['/report.png', '/plant.png', '/org.png'], days: 1 },
  { generation: '2.0', page: Viewuauc2Page, pictures: ['/report.png', '/plant.png', '/org.png'], days: 2 },
  { generation: '3', page: Viewuauc3Page, pictures: ['/report.png', '/org.png', '/plant.png'], days: 2 },
])('detail view of generation $generation', ({ page, pictures, days }) => {
  // The third generation expects the organisation's picture before the plant's; the other two have
  // them the other way round.
  it('shows the pictures of report, progress and closure in this order', async () => {
    const element = await view(page, 'close');
    const shown = [...element.querySelectorAll('app-file-tiles img')].map((image) =>
      image.getAttribute('src'),
    );
    expect(shown).toEqual(pictures);
  });

  it('shows the rest of a record that lacks its status', async () => {
    expect((await view(page)).textContent).toContain('Issue Submitted By');
  });

  // The plant's time lies 1 day back and the organisation's 2, so the expected number tells which
  // one the page counts from: the plant's in generation 1, the organisation's in the others.
  it('counts the days in progress', async () => {
    const line = (await view(page, 'in progress')).querySelector('.status-line');
    expect(line?.textContent).toMatch(new RegExp(`In Progress from last ${days} days`));
  });
});
