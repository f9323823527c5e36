import { Component, computed, inject, input } from '@angular/core';
import { FileTiles } from '../../ui/files/file-tiles';
import { LabelCard } from '../../ui/lists/label-card';
import { ObservationView, PictureList } from './observation-view';

/** A card with pictures of the observation. It says that there are none only when that is known. */
@Component({
  selector: 'app-observation-pictures',
  template: `
    <app-label-card [heading]="heading()">
      <app-file-tiles [standIn]="standIn()" [files]="pictures() ?? []" [emptyText]="emptyText()" />
    </app-label-card>
  `,
  imports: [FileTiles, LabelCard],
})
export class ObservationPictures {
  private readonly view = inject(ObservationView);

  readonly heading = input.required<string>();
  readonly list = input.required<PictureList>();
  readonly standIn = input('');

  protected readonly pictures = computed(() => this.view.pictures(this.list()));
  protected readonly emptyText = computed(() => {
    if (this.view.awaits(this.list())) return 'Images are on their way...';
    return this.pictures() ? 'Images not uploaded' : 'Loading...';
  });
}
