import { Component, computed, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonLabel, IonSegment, IonSegmentButton } from '@ionic/angular';
import { leaveTo, tabOf } from '../../core/screen/leave-to';
import { Overlays } from '../../core/screen/overlays';
import { SignedInUser } from '../../core/signed-in-user';
import { DaysField } from '../../ui/fields/days-field';
import { type Field, FormFields } from '../../ui/fields/form-fields';
import { OneOf } from '../../ui/fields/one-of';
import type { DayRange } from '../../ui/fields/range-calendar';
import { Signature, SignaturePad } from '../../ui/fields/signature-pad';
import { TickList, type Ticks } from '../../ui/fields/tick-list';
import { LabelCard, type Labelled } from '../../ui/lists/label-card';
import { PageHeader } from '../../ui/page-header';
import { PROTECTION } from '../protection';
import { DETAILS, INITIATORS_QUESTIONS, ISSUERS_QUESTIONS, SAMPLE, WORK_TYPES } from './sample-permit';

/** Where what is read has another name than what is filled in */
const rowNames: Partial<Record<string, string>> = {
  hearing_protect: 'Hearing Protectors: ',
  welder_apron: "Welder's Apron : ",
};

/** Lays out on a sample how three people sign a permit off. Nothing of it is kept or sent. */
@Component({
  selector: 'app-view-eptw-tabs',
  templateUrl: './view-eptw-tabs.page.html',
  styleUrl: './view-eptw-tabs.page.css',
  imports: [
    DaysField,
    FormFields,
    IonButton,
    IonContent,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    LabelCard,
    OneOf,
    PageHeader,
    SignaturePad,
    TickList,
  ],
})
export default class ViewEptwTabsPage {
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);
  protected readonly goBack = leaveTo(tabOf('eptw'));

  protected readonly sample = SAMPLE;
  /** Each is filled in by one role, and read by all others. */
  protected readonly tabs = [
    { id: 1, name: 'Initiator Details', isOwn: this.user.isUser() },
    { id: 2, name: 'Custodian Details', isOwn: this.user.isPlnatAdmin() },
    { id: 3, name: 'Issuer Details', isOwn: this.user.isPlnatSuperAdmin() },
  ];
  protected readonly tab = signal(this.tabs[0]);

  private readonly issuerName = signal(SAMPLE.issuerName);
  protected readonly days = signal<DayRange | undefined>(undefined);
  protected readonly confirmation = [
    {
      key: 'safe',
      label:
        'WORK IS SAFE TO INITIATE WITH ALL IDENTIFIED CONTROLS PLACED AS PER HAZARDS AND RISK IDENTIFIED',
    },
  ];
  protected readonly isSafe = signal<Ticks>({});

  private readonly types = signal<Ticks>({ hot_works: true });
  private readonly counts = WORK_TYPES.map(({ key }) => signal(key === 'hot_works' ? '4' : ''));
  private readonly worn = signal<Ticks>({ helmet: true, others: true });
  private readonly otherMeasures = signal(SAMPLE.otherSafetyMeasures);

  protected readonly typeFields: readonly Field[] = WORK_TYPES.flatMap((type, i): Field[] => [
    { kind: 'ticks', ticks: [type], ticked: this.types },
    {
      kind: 'digits',
      name: type.key,
      spoken: `Number of ${type.label}`,
      value: this.counts[i],
      when: () => this.types()[type.key],
    },
  ]);
  protected readonly protectionFields: readonly Field[] = [
    { kind: 'ticks', ticks: PROTECTION, ticked: this.worn },
    {
      kind: 'lines',
      name: 'other_safety_measures',
      spoken: 'Other Safety Measures',
      value: this.otherMeasures,
      when: () => this.worn()['others'],
    },
  ];

  protected readonly issuerFields: readonly Field[] = [
    { kind: 'text', name: 'issuer_name', hint: 'Issuer Name', value: this.issuerName },
  ];

  protected readonly initiatorRows: readonly Labelled[] = [
    { label: 'Initiator Name : ', value: SAMPLE.initiatorName },
    { label: 'Agency / Company : ', value: SAMPLE.agencyName },
    { label: 'Location : ', value: SAMPLE.ptwLocation },
    { label: 'Description of the work : ', value: SAMPLE.workDescription },
    { label: 'Equipment ID and Details : ', value: SAMPLE.eqipIDDetails },
    { label: 'Date Time : ' },
    { label: 'Initiator Signature : ', picture: SAMPLE.initiatorSignatureImg },
  ];
  protected readonly custodianRows = computed((): Labelled[] => [
    { label: 'Issuer Name : ', value: this.issuerName() },
    { label: 'Custodian Name : ', value: SAMPLE.custodianName },
  ]);
  protected readonly issuerRows = computed((): Labelled[] => [
    { label: 'Issuer Name : ', value: this.issuerName() },
    { label: 'Duration of Activity : ' },
    { label: 'Issuer Signature : ', picture: SAMPLE.issuerSignatureImg },
  ]);
  protected readonly typeRows = computed((): Labelled[] =>
    WORK_TYPES.map(({ key, row }, i) => ({
      label: row,
      value: this.types()[key] ? `YES - ${this.counts[i]()}` : 'NO',
    })),
  );
  protected readonly protectionRows = computed((): Labelled[] =>
    PROTECTION.map(({ key, label }) => {
      const yes = key === 'others' ? `YES - ${this.otherMeasures()}` : 'YES';
      return { label: rowNames[key] ?? `${label} : `, value: this.worn()[key] ? yes : 'NO' };
    }),
  );

  /** Of the kinds of work that are ticked; who reads them has them in another order than who fills them in. */
  protected readonly sections = computed(() => {
    const { id, isOwn } = this.tab();
    if (id === 2) return [];
    const { hot_works, confined_space, work_at_heights } = DETAILS;
    const inOrder = isOwn
      ? { hot_works, confined_space, work_at_heights }
      : { hot_works, work_at_heights, confined_space };
    return Object.entries(inOrder)
      .filter(([key]) => this.types()[key])
      .map(([key, heading]) => {
        const isHot = key === 'hot_works';
        return { heading, isHot, questions: isHot && id === 1 ? INITIATORS_QUESTIONS : ISSUERS_QUESTIONS };
      });
  });
  /** The heading of the one section that is open */
  protected readonly open = signal('');

  protected readonly signature = new Signature();
  private readonly signed = signal<readonly number[]>([]);
  protected readonly isSignatureSaved = computed(() => this.signed().includes(this.tab().id));

  protected readonly rowsOf = (questions: typeof ISSUERS_QUESTIONS): Labelled[] =>
    questions.map(({ question, selectedOption }) => ({ label: `${question} : `, value: selectedOption }));

  protected selectDetails(id: unknown): void {
    this.tab.set(this.tabs.find((tab) => tab.id === id)!);
    this.open.set('');
  }

  protected savePad(): void {
    if (this.signature.isEmpty()) return this.overlays.toastMsg('Signature pad is empty.');
    this.signed.update((tabs) => [...tabs, this.tab().id]);
    this.overlays.toastMsg('Signature captured.');
  }
}
