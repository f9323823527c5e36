import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { IonInput } from '@ionic/angular';
import { Refuses } from './refuses';

@Component({
  template: `<ion-input
    [appRefuses]="refused"
    [maxlength]="10"
    (ionInput)="value.set($event.detail.value ?? '')"
  />`,
  imports: [IonInput, Refuses],
})
class Host {
  readonly value = signal('');
  protected readonly refused = /\D/g;
}

async function field() {
  const fixture = TestBed.createComponent(Host);
  document.body.append(fixture.nativeElement);
  const input: HTMLInputElement = await fixture.nativeElement.querySelector('ion-input').getInputElement();
  return { input, value: fixture.componentInstance.value };
}

it('takes letters out of what a keyboard writes, and leaves the caret where it was', async () => {
  const { input, value } = await field();
  input.value = '12a34';
  input.setSelectionRange(3, 3);
  input.dispatchEvent(new Event('input', { bubbles: true }));
  expect([input.value, input.selectionStart, value()]).toEqual(['1234', 2, '1234']);
});

it.each([
  ['98765 43210', '9876543210'],
  ['+91 98765 43210', '919876543210'],
  ['none', ''],
])('pastes the digits of %s and cuts none', async (text, digits) => {
  const { input, value } = await field();
  const paste = Object.assign(new Event('paste', { bubbles: true, cancelable: true }), {
    clipboardData: { getData: () => text },
  });
  input.dispatchEvent(paste);
  expect([input.value, value(), paste.defaultPrevented]).toEqual([digits, digits, true]);
});
