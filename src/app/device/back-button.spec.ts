import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Platform } from '@ionic/angular';
import { deviceBack } from './back-button';

const handler = vi.fn();

@Component({ template: '' })
class FormPage {
  constructor() {
    deviceBack(10, handler);
  }
}

it("answers the device's back key only while its page is the visible one", () => {
  const page = TestBed.createComponent(FormPage);
  const passedOn = vi.fn();
  const register = (_priority: number, answer: (next: () => void) => void) => answer(passedOn);
  const press = () => TestBed.inject(Platform).backButton.next({ register } as never);

  press();
  expect(handler).toHaveBeenCalledTimes(1);

  page.nativeElement.classList.add('ion-page-hidden');
  press();
  expect(passedOn).toHaveBeenCalledTimes(1);

  page.destroy();
  press();
  expect(handler).toHaveBeenCalledTimes(1);
  expect(passedOn).toHaveBeenCalledTimes(1);
});
