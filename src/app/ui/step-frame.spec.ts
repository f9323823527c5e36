import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Overlays } from '../core/screen/overlays';
import { Missing, Step, StepFrame } from './step-frame';

@Component({
  template: `
    <app-step-frame (leave)="did.push('left')" (save)="did.push('saved')">
      <ng-template appStep="Place" [skipped]="skipped().includes('Place')" />
      <ng-template appStep="People" [check]="check" [skipped]="skipped().includes('People')" />
      <ng-template
        appStep="Causes"
        [button]="button()"
        [check]="check"
        [skipped]="skipped().includes('Causes')"
        (tapped)="did.push('tapped')"
      />
    </app-step-frame>
  `,
  imports: [Step, StepFrame],
})
class Form {
  readonly frame = viewChild.required(StepFrame);
  readonly skipped = signal<string[]>([]);
  readonly button = signal<string | undefined>(undefined);
  readonly did: string[] = [];
  missing?: Missing;
  readonly check = () => this.missing;
}

async function open() {
  const said: unknown[][] = [];
  const overlays = {
    toastMsgDuration: (...toast: unknown[]) => {
      said.push(toast);
      return () => undefined;
    },
  };
  TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: overlays }] });
  const fixture = TestBed.createComponent(Form);
  document.body.append(fixture.nativeElement);
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  const tap = async (place: 'first-child' | 'last-child') => {
    element.querySelector<HTMLElement>(`ion-footer ion-button:${place}`)!.click();
    await fixture.whenStable();
  };
  return {
    form: fixture.componentInstance,
    async skip(...titles: string[]) {
      fixture.componentInstance.skipped.set(titles);
      await fixture.whenStable();
    },
    said,
    next: () => tap('last-child'),
    back: () => tap('first-child'),
    /** What a screen reader reads out. */
    heard: () => document.activeElement?.textContent,
    marks: () => element.querySelectorAll('.marks span').length,
  };
}

describe('StepFrame', () => {
  it('passes over skipped steps both ways, keeps their marks and has each question read out', async () => {
    const { form, skip, heard, next, back, marks } = await open();
    expect(heard()).toBe('Place');
    await skip('People');
    await next();
    expect(heard()).toBe('Causes');
    await back();
    expect(heard()).toBe('Place');
    expect(marks()).toBe(3);

    await skip('People', 'Causes');
    await next();
    await back();
    expect(form.did).toEqual(['saved', 'left']);
  });

  it("checks at a step's own button, and leaves it to the page to move on", async () => {
    const { form, skip, said, heard, next } = await open();
    form.button.set('Save details');
    await skip('Place');
    form.frame().moveOn();
    form.frame().moveOn();
    form.missing = 'Please enter a cause';
    await next();
    form.missing = undefined;
    await next();
    expect([said.length, form.did, heard()]).toEqual([1, ['tapped'], 'Causes']);
  });

  it('stays and says what is missing for as long as the check wants, or nothing', async () => {
    const { form, said, heard, next } = await open();
    await next();
    form.missing = 'Please enter a name';
    await next();
    form.missing = { text: 'Please save the measure', duration: 5000 };
    await next();
    form.missing = '';
    await next();
    expect(said).toEqual([
      ['Please enter a name', 0],
      ['Please save the measure', 5000],
    ]);
    expect(heard()).toBe('People');
  });
});
