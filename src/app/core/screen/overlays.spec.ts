import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { Platform } from '@ionic/angular/platform';
import { Subject, firstValueFrom } from 'rxjs';
import { Overlays } from './overlays';

/** Lets all that is settled go on. */
const settle = () => new Promise((resolve) => setTimeout(resolve));

/** An indicator that takes until `gone` to fade out. */
function indicator({ message }: { message: string }) {
  const gone = new Subject<void>();
  const dismissed = firstValueFrom(gone);
  return { message, present: vi.fn(), dismiss: () => dismissed, onDidDismiss: () => dismissed, gone };
}

it('shows one busy indicator at a time, which holds the back key until it has gone', async () => {
  const shown: ReturnType<typeof indicator>[] = [];
  const create = async (options: { message: string }) => shown[shown.push(indicator(options)) - 1];
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), { provide: LoadingController, useValue: { create } }],
  });
  const overlays = TestBed.inject(Overlays);
  const isHeld = () => TestBed.inject(Platform).backButton.observed;

  overlays.showLoadingForDuration('Saving', 0);
  overlays.showLoadingForDuration('Uploading', 0);
  await settle();
  expect(shown.map(({ message }) => message)).toEqual(['Uploading']);
  expect(isHeld()).toBe(true);

  overlays.dismissLoading();
  overlays.showLoadingForDuration('Loading', 0);
  await settle();
  expect(shown).toHaveLength(1);
  shown[0].gone.next();
  await settle();
  expect(shown).toHaveLength(2);

  overlays.dismissLoading();
  shown[1].gone.next();
  await settle();
  expect(isHeld()).toBe(false);
});

it('puts one question after the other, and the same one only once until it has its answer', async () => {
  const shown: { message: string; answer: (role: string) => void }[] = [];
  const create = async ({ message }: { message: string }) => {
    const dismissed = new Subject<{ role: string }>();
    shown.push({ message, answer: (role) => dismissed.next({ role }) });
    const role = firstValueFrom(dismissed);
    return { present: async () => undefined, onDidDismiss: () => role };
  };
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), { provide: AlertController, useValue: { create } }],
  });
  const overlays = TestBed.inject(Overlays);
  const leave = { message: 'Leave?', yes: 'Yes', no: 'No' };
  const remove = { message: 'Remove?', yes: 'Yes', no: 'No' };

  const answers = [overlays.ask(leave), overlays.ask(remove), overlays.ask(leave)];
  await settle();
  expect(shown.map(({ message }) => message)).toEqual(['Leave?']);
  shown[0].answer('yes');
  await settle();
  expect(shown.map(({ message }) => message)).toEqual(['Leave?', 'Remove?']);
  shown[1].answer('backdrop');
  expect(await Promise.all(answers)).toEqual([true, false, true]);

  void overlays.ask(leave);
  await settle();
  expect(shown).toHaveLength(3);
});
