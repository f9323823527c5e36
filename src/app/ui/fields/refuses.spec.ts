import { ApplicationRef, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonInput } from '@ionic/angular';
import { Refuses } from './refuses';

@Component({
  template: `<ion-input
    [appRefuses]="refused"
    [strict]="strict()"
    (refused)="told.set(true)"
    [maxlength]="10"
    (ionInput)="value.set($event.detail.value ?? '')"
  />`,
  imports: [IonInput, Refuses],
})
class Host {
  readonly value = signal('');
  readonly strict = signal(false);
  readonly told = signal(false);
  protected readonly refused = /\D/g;
}

async function field() {
  const fixture = TestBed.createComponent(Host);
  document.body.append(fixture.nativeElement);
  const input: HTMLInputElement = await fixture.nativeElement.querySelector('ion-input').getInputElement();
  const { value, strict, told } = fixture.componentInstance;
  return { input, value, strict, told };
}

it('takes letters out of what a keyboard writes, and leaves the caret where it was', async () => {
  const { input, value } = await field();
  input.value = '12a34';
  input.setSelectionRange(3, 3);
  input.dispatchEvent(new Event('input', { bubbles: true }));
  expect([input.value, input.selectionStart, value()]).toEqual(['1234', 2, '1234']);
});

function paste(input: HTMLInputElement, text: string): Event {
  const event = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), {
    clipboardData: { getData: () => text },
  });
  input.dispatchEvent(event);
  return event;
}

it.each([
  ['98765 43210', '9876543210'],
  ['+91 98765 43210', '919876543210'],
  ['none', ''],
])('pastes the digits of %s and cuts none', async (text, digits) => {
  const { input, value } = await field();
  const { defaultPrevented } = paste(input, text);
  expect([input.value, value(), defaultPrevented]).toEqual([digits, digits, true]);
});

it('takes a pasted text as it is or not at all where it is strict, and tells of it', async () => {
  const { input, value, strict, told } = await field();
  strict.set(true);
  await TestBed.inject(ApplicationRef).whenStable();
  paste(input, ' 57 ');
  expect([value(), told()]).toEqual(['57', false]);
  paste(input, '1 bar');
  expect([value(), told()]).toEqual(['57', true]);
});
