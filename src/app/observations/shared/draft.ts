import { Injectable, computed, inject, signal } from '@angular/core';
import { readAlike } from '../../core/alike';
import { ConnectionService } from '../../core/connection';
import { Id, createUniqueId, sameId } from '../../core/identifiers';
import { LocalStore } from '../../core/local-store';
import { RestApi, granted, rowsOf, rowsSoFar } from '../../core/rest-api';
import { Found } from '../../core/screen/found';
import { routeParam, routeRecord } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading } from '../../core/screen/reading';
import { today } from '../../core/screen/today';
import { SignedInUser } from '../../core/signed-in-user';
import { sites } from '../../core/sites';
import { beforeSaving, meanwhile } from '../../core/wire/exchange';
import { clause, listQuery } from '../../core/wire/list-query';
import type { Observation, ObservationDetails } from '../../core/wire/rows/observations';
import type { Category, Named } from '../../core/wire/rows/shared';
import { Position, currentPosition, readPosition } from '../../device/position';
import { Choice } from '../../ui/fields/choice';
import { localText } from '../../ui/fields/time-field';
import { Attachment } from '../../ui/files/attachments';
import { detailsQuery, outdated } from '../observation';
import { observationQuery } from './list-settings';
import { momentOf } from './moment';
import { assigneeOf } from './observation-assignment';
import { Report } from './observation-record';
import { WIZARD } from './wizard-settings';

const nowhere: Position = { latitude: 0, longitude: 0 };
const takenUp = 'Somebody has this observation by now. It can no longer be changed.';

/** What an edit puts back to how the list's row has filled its form */
const reported = [
  'what_happned',
  'severity',
  'date_time',
  'Incident_desc_type',
  'incident_description',
  'incident_category_ref_id',
  'area_ref_id',
] as const;

/** An observation as far as it has been entered, with the lists to choose from. Lives as long as its page. */
@Injectable()
export class ObservationDraft {
  private readonly api = inject(RestApi);
  private readonly connection = inject(ConnectionService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(WIZARD);
  private readonly store = inject(LocalStore);
  private readonly user = inject(SignedInUser);

  /** The observation that is being changed. */
  readonly edited = routeParam('isEdit') === '1' ? routeRecord<Observation>('incDetails') : null;
  readonly found = new Found(this.edited);

  private readonly query = detailsQuery(this.edited?.id, this.user);

  readonly kind = signal(this.edited?.what_happned ?? '');
  readonly severity = signal(this.edited?.severity ?? '');
  readonly category = new Choice<Category>({
    idField: 'id',
    textField: 'inc_cat_name',
    others: this.settings.typed.category ? -1 : undefined,
    missing: 'Please select Category',
    untyped: 'Please enter Category',
  });
  readonly pictures = signal<readonly Attachment[]>([]);
  /** How many pictures the edited observation has already. */
  readonly storedPictures = new Reading(async () =>
    this.edited ? rowsOf(await this.api.nodeGetIncImages(this.query)).length : 0,
  );
  /** What the list doesn't tell of the edited observation. */
  readonly details = new Reading<ObservationDetails>(() => {
    const { read } = this.settings;
    return this.edited && read ? this.api[read](this.query).then((answer) => rowsOf(answer)[0]) : undefined;
  });
  /** When the edited observation was made, by this phone's clock; nothing where that can't be read. */
  private readonly stored = localText(this.edited?.date_time);
  private readonly begun = momentOf(this.stored ? new Date(this.stored) : new Date());
  readonly when = signal(this.begun);
  private readonly today = today();
  /** The last day to choose from. A new report may stand open over midnight. */
  readonly lastDay = computed(() => (this.stored ? this.begun.day : new Date(`${this.today()}T00:00`)));

  readonly site = new Choice<Named>({ idField: 'id', textField: 'name', missing: 'Please select Plant' });
  readonly area = new Choice<Named>({
    idField: 'id',
    textField: 'name',
    others: this.settings.typed.area ? -1 : undefined,
    missing: 'Please select Area',
    untyped: 'Please enter Area',
    blanks: true,
  });
  /** Where the device is, once that is known. */
  private here = nowhere;

  /** Stays the same when a save is tried again, so that the server knows the record. */
  private readonly incident_id = createUniqueId();

  constructor() {
    const plantID = routeParam('plantID');
    // Its name comes with the list.
    if (plantID) this.site.chosen.set({ id: plantID, name: '' });
    void this.category.load(this.orKept('cat_list', () => this.categories()));
    void this.site.load(this.orKept('org_plant_list', sites()));
    this.area.follow(this.site, (plantId) => this.areas(plantId));
    if (this.edited) this.prefill(this.edited);
  }

  async locate(): Promise<void> {
    if (!this.settings.located || this.edited) return;
    this.here = (await currentPosition()) ?? this.here;
  }

  /** The place belongs to the report, and nobody knows it yet. */
  lacksPlace(): boolean {
    return !!this.settings.located && !this.edited && this.here === nowhere;
  }

  /** Where it was reported: whoever changes the report may stand elsewhere. */
  async position(): Promise<Position> {
    if (!this.edited || !this.settings.read) return this.here;
    const details = await this.details.needed();
    if (!details) throw new Error('The place of the report is not known.');
    return readPosition(details.open_lat_long) ?? nowhere;
  }

  /** What others have done since the list was read whose row fills the form, if that keeps an edit from being saved. */
  async hindrance(): Promise<string | undefined> {
    const { edited } = this;
    const { assigned, request } = this.settings;
    if (!edited || !assigned || !request) return undefined;
    const query = observationQuery({ whereData: [clause('incident_details', 'id', edited.id)] });
    const [assignment, rows = []] = await Promise.all([
      beforeSaving(this.api[assigned]({ inc_ref_id: edited.id })),
      meanwhile(this.api[request](query).then(rowsOf<Observation>)),
    ]);
    if (assigneeOf(rowsSoFar(assignment)[0])) return takenUp;
    const found = this.found.what;
    const now = rows.find(({ id }) => sameId(id, edited.id));
    const isOutdated =
      found && now && reported.some((name) => name in now && !readAlike(now[name], found[name]));
    return isOutdated ? outdated : undefined;
  }

  /** The entries for the record. What was typed in place of a listed name becomes one on the way. */
  async report(): Promise<Report> {
    const { category, area, user } = this;
    const position = await this.position();
    await this.createNames();
    return {
      when: this.edited && this.when() === this.begun ? undefined : this.when(),
      position,
      edited: this.edited,
      user_id: user.userId,
      what_happned: this.kind(),
      severity: this.severity(),
      incident_id: this.incident_id,
      organization_ref_id: user.getORGId(),
      plant_ref_id: this.site.id(),
      area_ref_id: await area.resolve(),
      incident_category_ref_id: await category.resolve(),
      ...(category.isOthers() && { category_name: category.text() }),
      ...(area.isOthers() && { area_name: area.text() }),
    };
  }

  /** One call creates the names that were typed and are not listed yet. */
  private async createNames(): Promise<void> {
    const { category, area } = this;
    const names = { category_name: category.unlisted(), area_name: area.unlisted() };
    if (!names.category_name && !names.area_name) return;
    this.overlays.showLoadingForDuration(this.settings.typed.saving!, 0);
    const { categoryId, areaId } = granted(
      await this.api.saveOtherCategoryUAUC1({
        ...names,
        org_ref_id: this.user.getORGId(),
        plant_ref_id: this.site.id(),
      }),
    );
    if (Number(categoryId) > 0) category.add(categoryId);
    if (Number(areaId) > 0) area.add(areaId);
  }

  private async categories(): Promise<Category[]> {
    if (this.settings.generalLists) this.api.getCatListByOrg(listQuery()).catch(() => undefined);
    const record = { orgId: this.user.getORGId(), plant_ref_id: this.site.id() };
    const answer = await this.api.nodeGetOrgCat(record);
    return rowsOf({ ...answer, data: answer.cat });
  }

  private async areas(plantId: Id): Promise<Named[]> {
    if (this.settings.generalLists) this.api.nodeGetAllArea(listQuery()).catch(() => undefined);
    const answer = await this.api.nodeGetAreabyPlantUAUC3({ plantId });
    return rowsOf({ ...answer, data: answer.areaIds });
  }

  /** Without network, the list that the device keeps, if any. */
  private orKept<Row>(key: string, ask: () => Promise<Row[]>): () => Promise<Row[]> {
    return async () => {
      const kept = this.connection.isConnectionAvailable() ? undefined : this.store.json<Row[]>(key);
      return kept ?? ask();
    };
  }

  private prefill(edited: Observation): void {
    const { incident_category_ref_id, category_name, area_ref_id, area_name } = edited;
    this.category.chosen.set({ id: incident_category_ref_id ?? 0, inc_cat_name: category_name ?? '' });
    this.area.chosen.set({ id: area_ref_id ?? 0, name: area_name ?? '' });
  }
}
