import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RestApi } from '../../core/rest-api';
import { siteChoice } from './site-list';

it('asks for the sites at each visit, keeps the known ones without an answer, and begins with the first', async () => {
  const korba = { id: 31, name: 'Korba Station' };
  const mundra = { id: 32, name: 'Mundra Station' };
  const nodeGetPlantByOrgId = vi
    .fn()
    .mockResolvedValueOnce({ data: [korba] })
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValue({ data: [korba, mundra] });
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: RestApi, useValue: { nodeGetPlantByOrgId } },
    ],
  });
  const router = TestBed.inject(Router);
  await router.navigateByUrl('/list');
  const site = TestBed.runInInjectionContext(() => siteChoice({ firstAgain: true }));
  const visit = async () => {
    await router.navigateByUrl('/details');
    await router.navigateByUrl('/list');
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
  };

  await visit();
  expect(site.id()).toBe(31);
  await visit();
  expect(site.rows()).toEqual([korba]);
  await visit();
  expect(site.rows()).toEqual([korba, mundra]);
  site.chosen.set(mundra);
  await visit();
  expect(site.id()).toBe(31);
});
