import { Component, booleanAttribute, computed, input, model } from '@angular/core';
import { IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { chevronDown, chevronUp, eyeOutline } from 'ionicons/icons';
import { FileTiles } from '../files/file-tiles';

addIcons({ chevronDown, chevronUp, eyeOutline });

/** One line of a `LabelCard`. */
export interface Labelled {
  /** With its colon: "Name : ". */
  label: string;
  value?: unknown;
  /** Where it is given, the line shows only while it holds something. */
  when?: unknown;
  /** Stands in place of an empty text, of no files or of no picture. */
  empty?: string;
  /** The value is HTML; what could run code is taken out of it. */
  html?: boolean;
  /** The value stands out in this colour. */
  colour?: string;
  /** The label heads the lines that follow. */
  bold?: boolean;
  /** A thin line parts it from those above. */
  apart?: boolean;
  /** Addresses of pictures and documents, which follow as tiles. */
  files?: readonly string[];
  /** Address of a signature or the like, which follows in its own size. */
  picture?: string | null;
  /** Rows of a table, which follows; the first one holds its headings. */
  table?: readonly (readonly unknown[])[];
  /** The line is a button that does this. */
  action?: () => unknown;
  /** The button can't be tapped now. */
  locked?: boolean;
}

/** A card of a detail view: heading, time, labelled values, and what stands between its tags. */
@Component({
  selector: 'app-label-card',
  templateUrl: './label-card.html',
  styleUrl: './label-card.css',
  imports: [FileTiles, IonCard, IonCardContent, IonCardHeader, IonCardTitle, IonIcon],
})
export class LabelCard {
  /** Without one the lines stand alone. */
  readonly heading = input<string>();
  /** Stands at the end of the heading. */
  readonly time = input<string | null>();
  readonly rows = input<readonly Labelled[]>([]);
  /** A tap on the heading hides what is below it, or shows it again. */
  readonly folds = input(false, { transform: booleanAttribute });
  readonly open = model(true);

  protected readonly lines = computed(() => this.rows().filter((row) => !('when' in row) || row.when));
}
