import { Component, Directive, ElementRef, inject, input } from '@angular/core';
import { imageOpener } from './imagepreview.page';

const FILE_KINDS = [
  { names: /\.pdf(\?|$)/i, icon: 'assets/imgs/pdf_thumbnail.png' },
  { names: /\.(xlsx?|csv)(\?|$)/i, icon: 'assets/imgs/excel_thumbnail.png' },
  { names: /\.docx?(\?|$)/i, icon: 'assets/imgs/doc_ic.png' },
];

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
    @for (file of files(); track $index) {
      @if (iconOf(file); as icon) {
        <a target="_blank" [href]="file"
          ><img class="thumb" alt="Document {{ $index + 1 }}" [src]="icon"
        /></a>
      } @else {
        <button type="button" (click)="open(file)">
          <img class="thumb" alt="Picture {{ $index + 1 }}" [appStandIn]="standIn()" [src]="file" />
        </button>
      }
    } @empty {
      {{ emptyText() }}
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: 12px;
    }
    :host:not(:has(img)) {
      display: block;
    }
  `,
  imports: [StandIn],
})
export class FileTiles {
  /** Their addresses. */
  readonly files = input.required<readonly string[]>();
  readonly emptyText = input('Images not uploaded');
  /** Stands for a picture that can't be shown. */
  readonly standIn = input('');

  protected readonly open = imageOpener();

  protected iconOf(file: string): string | undefined {
    return FILE_KINDS.find(({ names }) => names.test(file))?.icon;
  }
}

/** The addresses in a field that joins them by ",". */
export function addresses(field: string | null | undefined): string[] {
  return field ? field.split(',') : [];
}
