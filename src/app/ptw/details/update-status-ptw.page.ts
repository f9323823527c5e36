import { TitleCasePipe } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { RestApi } from '../../core/rest-api';
import { Navigation, routeParam } from '../../core/screen/navigation';
import { submission } from '../../core/screen/submission';
import { TextBox } from '../../ui/fields/text-box';
import { ResponseForm } from '../../ui/response-form';

/** Suspends or closes a classic permit, with a comment for whoever wants to say why. */
@Component({
  selector: 'app-update-status-ptw',
  template: `
    <app-response-form
      [heading]="(type | titlecase) + ' Permit'"
      [button]="(type | titlecase) + ' Permit'"
      [sending]="save.running()"
      (send)="save()"
      (back)="goBack()"
    >
      <app-text-box
        label="Comment Below(Optional)"
        hint="Enter Your Comment"
        [rows]="10"
        [(text)]="description"
      />
    </app-response-form>
  `,
  imports: [ResponseForm, TextBox, TitleCasePipe],
})
export default class UpdateStatusPTWPage {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);

  private readonly permit = {
    ptw_id: routeParam('ptw_id'),
    cat_id: routeParam('cat_id'),
    cat_name: routeParam('cat_name'),
    byUrl: routeParam('byUrl'),
  };
  /** "suspend" or "close" */
  protected readonly type = routeParam('type') ?? '';
  protected readonly description = signal('');

  protected readonly save = submission({
    busy: 'Updating Permit..',
    send: () =>
      this.api.updatePTWStatus({
        close_comment: this.description(),
        id: this.permit.ptw_id,
        type: this.type,
      }),
    done: () => this.goBack(),
    failed: `Unable to ${this.type} the permit. Please try again.`,
  });

  protected goBack(): void {
    void this.navigation.open('/ptw-details', this.permit, { replace: true });
  }
}
