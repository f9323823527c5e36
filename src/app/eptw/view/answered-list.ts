import { Component, input } from '@angular/core';
import { TickList } from '../../ui/fields/tick-list';
import { FileTiles, StandIn } from '../../ui/files/file-tiles';
import { LabelCard } from '../../ui/lists/label-card';
import type { Answered } from './answers';

/** Questions with what was answered to them, to read. */
@Component({
  selector: 'app-answered-list',
  templateUrl: './answered-list.html',
  styleUrl: './answered-list.css',
  imports: [FileTiles, LabelCard, StandIn, TickList],
})
export class AnsweredList {
  readonly questions = input.required<readonly Answered[]>();
  /** Stands over what there was to choose from. */
  readonly optionsLabel = input<string>();

  protected readonly ticksOf = ({ options }: Answered) => options.map((label) => ({ key: label, label }));
}
