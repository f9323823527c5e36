import { Component, inject, signal } from '@angular/core';
import { IonContent, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { closeCircle } from 'ionicons/icons';
import { Navigation, routeParam } from '../../core/screen/navigation';

addIcons({ closeCircle });

const noImage = 'assets/imgs/noimage.jpg';

/** Gives a page its `openImage(address)`, which shows one picture over the whole screen. */
export function imageOpener(): (address: string) => void {
  const navigation = inject(Navigation);
  return (imageUrl) => void navigation.open('/imagepreview', { imageUrl });
}

@Component({
  selector: 'app-imagepreview',
  template: `
    <ion-content [scrollX]="true">
      <div class="frame"><img alt="Picture" [src]="imgUrl()" (error)="imgUrl.set(noImage)" /></div>
      <button slot="fixed" type="button" aria-label="Close" (click)="closePreview()">
        <ion-icon name="close-circle" aria-hidden="true" />
      </button>
    </ion-content>
  `,
  styles: `
    .frame {
      display: grid;
      place-items: center;
      height: 100%;
    }

    img {
      max-width: 100%;
      max-height: 80vh;
    }

    button {
      top: calc(8px + var(--ion-safe-area-top, 0px));
      right: 8px;
      width: 48px;
      height: 48px;
      border-radius: 50%;
      color: #636466;
      font-size: 30px;
      line-height: 0;
    }
  `,
  imports: [IonContent, IonIcon],
})
export default class ImagepreviewPage {
  private readonly navigation = inject(Navigation);

  protected readonly noImage = noImage;
  protected readonly imgUrl = signal(routeParam('imageUrl') || noImage);

  protected closePreview(): void {
    void this.navigation.back();
  }
}
