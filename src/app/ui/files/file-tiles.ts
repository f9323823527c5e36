import { Component, Directive, ElementRef, booleanAttribute, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { cleaned } from '../../core/texts';
import { imageOpener } from './imagepreview.page';

addIcons({ closeOutline });

const FILE_KINDS = [
  { names: /\.pdf(\?|$)/i, icon: 'assets/imgs/pdf_thumbnail.png' },
  { names: /\.csv(\?|$)/i, icon: 'assets/imgs/csv_ic.png' },
  { names: /\.xlsx?(\?|$)/i, icon: 'assets/imgs/excel_thumbnail.png' },
  { names: /\.docx?(\?|$)/i, icon: 'assets/imgs/doc_ic.png' },
];

/** What stands for a document; pictures show themselves. */
export const iconOf = (file: string): string | undefined =>
  FILE_KINDS.find(({ names }) => names.test(file))?.icon;

/** What a stored text may open: files of the server's, and those that this app holds itself. */
function linkTo(file: string): string | null {
  try {
    const { protocol } = new URL(file, location.href);
    return ['http:', 'https:', 'blob:'].includes(protocol) ? file : null;
  } catch {
    return null;
  }
}

/** Puts another picture in the place of one that can't be shown. */
@Directive({ selector: 'img[appStandIn]', host: { '(error)': 'replace()' } })
export class StandIn {
  readonly appStandIn = input('');
  private readonly image: HTMLImageElement = inject(ElementRef).nativeElement;

  protected replace(): void {
    const address = this.appStandIn() || 'assets/imgs/n-i2.png';
    if (this.image.getAttribute('src') !== address) this.image.src = address;
  }
}

/** Stored pictures and documents as tiles, three to a row. A tap shows the picture, or opens the document. */
@Component({
  selector: 'app-file-tiles',
  template: `
    @if (files().length) {
      <div class="tiles" [class.strip]="strip()">
        @for (file of files(); track $index) {
          @let icon = iconOf(file);
          @let name = (icon ? 'Document ' : 'Picture ') + ($index + 1);
          @if (removable()) {
            <div class="tile">
              <img class="thumb" [alt]="name" [appStandIn]="standIn()" [src]="icon ?? file" />
              <button
                type="button"
                class="remove"
                [attr.aria-label]="'Remove ' + name"
                (click)="removed.emit($index)"
              >
                <ion-icon aria-hidden="true" name="close-outline" />
              </button>
            </div>
          } @else if (icon && openDocument()) {
            <button type="button" (click)="openDocument()!(file)">
              <img class="thumb" [alt]="name" [src]="icon" />
            </button>
          } @else if (icon) {
            <a target="_blank" [href]="linkTo(file)"><img class="thumb" [alt]="name" [src]="icon" /></a>
          } @else {
            <button type="button" (click)="open(file)">
              <img class="thumb" [alt]="name" [appStandIn]="standIn()" [src]="file" />
            </button>
          }
        }
      </div>
    } @else {
      {{ emptyText() }}
    }
  `,
  styleUrl: './tiles.css',
  styles: ':host { display: block }',
  imports: [IonIcon, StandIn],
})
export class FileTiles {
  /** Their addresses. */
  readonly files = input.required<readonly string[]>();
  readonly emptyText = input('Images not uploaded');
  /** Stands for a picture that can't be shown. */
  readonly standIn = input('');
  /** All in one row, which scrolls sideways. */
  readonly strip = input(false, { transform: booleanAttribute });
  /** What a tap on a document does, in place of opening it. */
  readonly openDocument = input<(file: string) => unknown>();
  /** Each tile has a button that takes it out, and does nothing else. */
  readonly removable = input(false, { transform: booleanAttribute });
  /** The place of the tile whose button was tapped. */
  readonly removed = output<number>();

  protected readonly open = imageOpener();
  protected readonly iconOf = iconOf;
  protected readonly linkTo = linkTo;
}

/**
 * The addresses in a field that is a list of them, or joins them by ",". One that holds the picture itself has a comma
 * of its own.
 */
export function addresses(field: string | readonly string[] | null | undefined): string[] {
  if (Array.isArray(field)) return [...field];
  const text = cleaned(field);
  // No lookbehind in any pattern: iOS reads that from 16.4 on, and an older one opens no page that holds it.
  return text === 'undefined' ? [] : (text.match(/(?:;base64,|[^,])+/g) ?? []);
}
