import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, contentChild, input, model, output } from '@angular/core';
import { IonButton, IonContent, IonFooter, IonModal, IonToolbar } from '@ionic/angular';
import { firesInput } from '../core/screen/entries';
import { PageHeader } from './page-header';

/**
 * A form over the whole screen, with "Cancel" and "Save". The template between its tags is drawn anew each time it
 * opens: what is entered lives in the page, and closing it in any way loses nothing.
 */
@Component({
  selector: 'app-form-sheet',
  template: `
    <ion-modal
      [attr.aria-label]="heading()"
      [isOpen]="open()"
      (willDismiss)="open.set(false)"
      (didDismiss)="end()"
    >
      <ng-template>
        <app-page-header [title]="heading()" (back)="cancel()" />
        <ion-content>
          <div class="stack" (input)="fireInput()">
            <ng-container [ngTemplateOutlet]="content()" />
          </div>
        </ion-content>
        <ion-footer>
          <ion-toolbar>
            <div class="row">
              @if (!cancels()) {
                <ion-button fill="outline" (click)="cancel()">Cancel</ion-button>
              }
              <ion-button
                [color]="cancels() ? 'danger' : undefined"
                [disabled]="saving()"
                (click)="save.emit()"
                >Save</ion-button
              >
            </div>
          </ion-toolbar>
        </ion-footer>
      </ng-template>
    </ion-modal>
  `,
  // Ionic's own height on a tablet leaves room for a few fields only.
  styles: `
    @media (min-width: 768px) and (min-height: 600px) {
      ion-modal {
        --height: 90%;
      }
    }
  `,
  imports: [IonButton, IonContent, IonFooter, IonModal, IonToolbar, NgTemplateOutlet, PageHeader],
})
export class FormSheet {
  readonly heading = input.required<string>();
  readonly open = model.required<boolean>();
  /** It calls something off, and who wants that might tap a "Cancel": there is none, and the arrow closes the sheet. */
  readonly cancels = input(false);
  /** Locks "Save". */
  readonly saving = input(false);
  /** The page checks what is entered, and closes the sheet when it is saved. */
  readonly save = output();
  /** It is gone: what else shows over the page has to wait for that, or Ionic hides the page from screen readers. */
  readonly closed = output();

  /** The same, after its user has cancelled it. */
  readonly cancelled = output();

  protected readonly content = contentChild.required(TemplateRef);
  /** Ionic shows the sheet outside the page, which has to know what is entered. */
  protected readonly fireInput = firesInput();
  private isCancelled = false;

  protected cancel(): void {
    this.isCancelled = true;
    this.open.set(false);
  }

  protected end(): void {
    this.closed.emit();
    if (this.isCancelled) this.cancelled.emit();
    this.isCancelled = false;
  }
}
