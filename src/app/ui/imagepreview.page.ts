import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent, NavController } from '@ionic/angular';

/** Gives a page its `openImage(address)`, which shows one picture over the whole screen. */
export function imageOpener(): (address: string) => void {
  const navigation = inject(NavController);
  return (imageUrl) => void navigation.navigateForward(['/imagepreview', { imageUrl }]);
}

@Component({
  selector: 'app-imagepreview',
  template: `<ion-content><img [src]="imgUrl" alt="Picture" /></ion-content>`,
  imports: [IonContent],
})
export class ImagepreviewPage {
  protected readonly imgUrl = inject(ActivatedRoute).snapshot.paramMap.get('imageUrl') ?? '';
}
