import { Component, ElementRef, afterRenderEffect, computed, input, signal, viewChild } from '@angular/core';
import { IonButton, IonCard, IonCardContent, IonCardHeader, IonCardTitle } from '@ionic/angular';
import Pad, { PointGroup } from 'signature_pad';
import { firesInput } from '../../core/screen/entries';
import { fromBase64, toBase64 } from '../../core/wire/cipher';

/** What was drawn on an `app-signature-pad`. The page holds it, so it outlives the step or sheet of the pad. */
export class Signature {
  /** In parts of the pad's width, to fit pads of any size. */
  readonly strokes = signal<readonly PointGroup[]>([]);
  readonly isEmpty = computed(() => !this.strokes().length);

  clear(): void {
    this.strokes.set([]);
  }

  /** A PNG of it, at once: who taps "Save" right after "Add" has it too. */
  picture(): Blob {
    const canvas = document.createElement('canvas');
    stretch(canvas, 360, 2);
    new Pad(canvas).fromData(scaled(this.strokes(), 360));
    return new Blob([fromBase64(canvas.toDataURL().split(',')[1])], { type: 'image/png' });
  }
}

/** An address that holds the picture itself. */
export async function addressOf(picture: Blob): Promise<string> {
  return `data:${picture.type};base64,${toBase64(new Uint8Array(await picture.arrayBuffer()))}`;
}

/**
 * A card to sign on with a finger. What stands between its tags follows the button that clears it. It takes strokes
 * from a tap on it until one elsewhere: a finger that only scrolls past signs nothing.
 */
@Component({
  selector: 'app-signature-pad',
  host: { '(document:click)': 'tapped($event)' },
  template: `
    <ion-card>
      <ion-card-header color="primary">
        <ion-card-title>{{ heading() }}</ion-card-title>
      </ion-card-header>
      <div #paper class="paper" [class.taken]="taken()">
        <canvas
          #canvas
          role="img"
          [attr.aria-label]="signature().isEmpty() ? 'No signature yet' : 'Signature'"
          (touchstart)="keep($event)"
          (mousedown)="keep($event)"
        ></canvas>
        @if (!taken() && !locked() && signature().isEmpty()) {
          <p class="line">Tap to sign</p>
        }
      </div>
      <ion-card-content>
        <ion-button
          #clear
          fill="outline"
          color="danger"
          [disabled]="signature().isEmpty() || locked()"
          (click)="signature().clear()"
          >Clear</ion-button
        >
        <ng-content />
      </ion-card-content>
    </ion-card>
  `,
  styles: `
    ion-card-header {
      padding: 12px 16px;
    }

    ion-card-title {
      --color: inherit;
    }

    /* On a phone on its side there is room to scroll past it. */
    .paper {
      position: relative;
      width: min(100%, 70svh);
      margin: auto;
    }

    .taken {
      outline: 2px solid var(--ion-color-primary);
      outline-offset: -2px;
    }

    canvas {
      display: block;
      width: 100%;
      aspect-ratio: 2;
    }

    .line {
      position: absolute;
      inset: auto 24px 16px;
      margin: 0;
      padding-top: 8px;
      border-top: 1px dashed var(--app-field-line);
      color: var(--app-muted);
      text-align: center;
      pointer-events: none;
    }

    ion-card-content {
      display: flex;
      justify-content: end;
      padding: 8px;
      border-top: 1px solid var(--app-line);
    }

    /* Away from the button that saves. */
    ion-button:not(:last-child) {
      margin-inline-end: auto;
    }
  `,
  imports: [IonButton, IonCard, IonCardContent, IonCardHeader, IonCardTitle],
})
export class SignaturePad {
  readonly signature = input.required<Signature>();
  readonly heading = input('Upload Signature');
  /** It can't be cleared any more. */
  readonly locked = input(false);

  private readonly fireInput = firesInput();
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly paper = viewChild.required<ElementRef<HTMLElement>>('paper');
  private readonly clear = viewChild.required('clear', { read: ElementRef<HTMLElement> });
  private readonly tappedLast = signal(false);
  /** It has the finger now. */
  protected readonly taken = computed(() => this.tappedLast() && !this.locked());
  private readonly width = signal(0);
  private pad?: Pad;
  /** What the pad shows already. */
  private drawn?: readonly PointGroup[];

  constructor() {
    afterRenderEffect((onCleanup) => {
      const canvas = this.canvas().nativeElement;
      const pad = (this.pad = new Pad(canvas));
      pad.addEventListener('endStroke', () => {
        // A second tap after the one that opened it is no signature.
        if (this.signature().isEmpty() && pad.toData().every(isDot)) return pad.clear();
        this.drawn = scaled(pad.toData(), 1 / canvas.clientWidth);
        this.signature().strokes.set(this.drawn);
        this.fireInput();
      });
      // It has a size once the step or sheet around it is shown, and another one when the device is turned.
      const observer = new ResizeObserver(() => {
        this.drawn = undefined;
        this.width.set(canvas.clientWidth);
      });
      observer.observe(canvas);
      onCleanup(() => {
        observer.disconnect();
        pad.off();
      });
    });
    afterRenderEffect(() => {
      // The canvas has its pad by now.
      this.canvas();
      if (this.taken()) this.pad?.on();
      else this.pad?.off();
    });
    afterRenderEffect(() => {
      const width = this.width();
      const strokes = this.signature().strokes();
      if (!width || strokes === this.drawn) return;
      stretch(this.canvas().nativeElement, width, devicePixelRatio);
      this.pad?.fromData(scaled(strokes, width));
      this.drawn = strokes;
    });
  }

  /** A stroke is nobody else's: it would pull the page to reload, or a sheet shut. */
  protected keep(stroke: Event): void {
    if (this.taken()) stroke.stopPropagation();
  }

  /** Who clears it wants to sign anew. */
  protected tapped({ target }: Event): void {
    const own = [this.paper(), this.clear()];
    this.tappedLast.set(own.some(({ nativeElement }) => nativeElement.contains(target as Node)));
  }
}

function isDot({ points }: PointGroup): boolean {
  return points.every(({ x, y }) => Math.hypot(x - points[0].x, y - points[0].y) < 8);
}

/** Makes room for a drawing, sharp on any screen, and so empties it. */
function stretch(canvas: HTMLCanvasElement, width: number, pixelRatio: number): void {
  canvas.width = width * pixelRatio;
  canvas.height = canvas.width / 2;
  canvas.getContext('2d')?.scale(pixelRatio, pixelRatio);
}

function scaled(strokes: readonly PointGroup[], by: number): PointGroup[] {
  return strokes.map((stroke) => ({
    ...stroke,
    points: stroke.points.map((point) => ({ ...point, x: point.x * by, y: point.y * by })),
  }));
}
