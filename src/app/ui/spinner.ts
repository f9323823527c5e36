import { Component, DestroyRef, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronBack, chevronForward } from 'ionicons/icons';

addIcons({ chevronBack, chevronForward });

/** A value between two arrows that turn it, and go on while they are held down. */
@Component({
  selector: 'app-spinner',
  host: {
    role: 'group',
    '[attr.aria-label]': 'name()',
    '(pointerup)': 'release()',
    '(pointerleave)': 'release()',
    '(pointercancel)': 'release()',
  },
  template: `
    <button
      type="button"
      aria-label="Earlier"
      [disabled]="first()"
      (pointerdown)="hold(-1)"
      (click)="turn(-1)"
    >
      <ion-icon aria-hidden="true" name="chevron-back" />
    </button>
    <output>{{ text() }}</output>
    <button type="button" aria-label="Later" [disabled]="last()" (pointerdown)="hold(1)" (click)="turn(1)">
      <ion-icon aria-hidden="true" name="chevron-forward" />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      border: 1px solid var(--app-field-line);
      border-radius: var(--app-radius);
      background: var(--app-surface);
      font-size: 1.125rem;
      font-weight: 650;
    }

    button {
      display: grid;
      flex: 1;
      place-items: center;
      height: 56px;
      color: var(--ion-color-primary);
      font-size: 1.25rem;
      user-select: none;
    }

    :disabled {
      color: var(--app-line);
    }
  `,
  imports: [IonIcon],
})
export class Spinner {
  readonly name = input.required<string>();
  readonly text = input.required<string>();
  /** There is nothing before it, or nothing after it. */
  readonly first = input(false);
  readonly last = input(false);
  readonly turned = output<1 | -1>();

  private timer?: ReturnType<typeof setTimeout>;
  private wentOn = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.release());
  }

  protected hold(step: 1 | -1, pause = 500): void {
    this.release();
    this.wentOn = pause < 500;
    this.timer = setTimeout(() => {
      if (step < 0 ? this.first() : this.last()) return;
      this.turned.emit(step);
      this.hold(step, 80);
    }, pause);
  }

  protected release(): void {
    clearTimeout(this.timer);
  }

  /** Letting go of an arrow is a click too. */
  protected turn(step: 1 | -1): void {
    if (!this.wentOn) this.turned.emit(step);
    this.wentOn = false;
  }
}
