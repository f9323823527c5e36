import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Navigation, routeParam, routeRecord } from './navigation';
import { Overlays } from './overlays';

@Component({ template: '' })
class PermitPage {
  readonly no = routeParam('no');
  readonly absent = routeParam('absent');
  readonly permit = routeRecord<{ text: string }>('permit');
}

it.each([1, 30_000])(
  'hands over texts and records, %i times as long, and leaves absent ones out',
  async (times) => {
    const text = 'a;b=c/d?é"'.repeat(times);
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'permit', component: PermitPage }]),
        { provide: Overlays, useValue: {} },
      ],
    });
    const harness = await RouterTestingHarness.create();
    await TestBed.inject(Navigation).open('/permit', { no: 7, absent: null, permit: { text } });
    const page = harness.routeDebugElement?.componentInstance as PermitPage;
    expect([page.no, page.absent, page.permit?.text === text]).toEqual(['7', null, true]);
    // A second tap comes to the same address.
    const { url } = TestBed.inject(Router);
    await TestBed.inject(Navigation).open('/permit', { no: 7, permit: { text } });
    expect(TestBed.inject(Router).url).toBe(url);
  },
);
