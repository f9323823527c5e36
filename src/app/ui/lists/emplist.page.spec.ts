import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { ModalController } from '@ionic/angular';
import EmplistPage from './emplist.page';

describe('EmplistPage', () => {
  it.each([
    ['another row', 'Vikram Shah', [['8']]],
    ['the marked row', 'Asha Rao', []],
    ['the back arrow', '', [[7]]],
  ])('closes after a tap on %s with the right identifier', async (_, text, closings) => {
    const dismiss = vi.fn(() => Promise.resolve(true));
    TestBed.configureTestingModule({
      providers: [provideRouter([]), { provide: ModalController, useValue: { dismiss } }],
    });
    const fixture = TestBed.createComponent(EmplistPage);
    fixture.componentRef.setInput('emplist', [
      { id: 7, emp_name: 'Asha Rao' },
      { id: 8, emp_name: 'Vikram Shah' },
    ]);
    fixture.componentRef.setInput('label', 'emp_name');
    fixture.componentRef.setInput('selected_id', 7);
    await fixture.whenStable();
    const buttons: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('ion-button, button')];
    buttons.find((button) => button.textContent.trim() === text)!.click();
    expect(dismiss.mock.calls).toEqual(closings);
  });
});
