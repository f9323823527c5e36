import { Injectable, computed, effect, inject, signal } from '@angular/core';
import { readAlike } from '../core/alike';
import { type Id, createUniqueIdForIR, sameId } from '../core/identifiers';
import { type Answer, RestApi, identified, mayHaveArrived, refusal, refused, rowsOf } from '../core/rest-api';
import { Found } from '../core/screen/found';
import { routeParam, routeRecord } from '../core/screen/navigation';
import { Overlays } from '../core/screen/overlays';
import { Reading, first, onRetry } from '../core/screen/reading';
import { SignedInUser } from '../core/signed-in-user';
import { organisation, sites } from '../core/sites';
import { storedList } from '../core/stored';
import { meanwhile } from '../core/wire/exchange';
import type { IncidentReport, InjuredPerson } from '../core/wire/rows/incidents';
import type { Employee, Organisation } from '../core/wire/rows/shared';
import { currentPosition } from '../device/position';
import { type Field, emptyHidden, fillFrom, recordOf } from '../ui/fields/form-fields';
import type { Attachment } from '../ui/files/attachments';
import { isNearMiss } from './incident';
import { type Lookup, type Site, created, lookups, storedReport } from './lookups';
import {
  type HeadedDepartment,
  type Measure,
  type SaveTyped,
  measureRows,
  reportFields,
} from './report-fields';

/** In the server's spelling. */
type Place = Record<'lattitude' | 'longitude', Id | null>;

const outdated = 'Somebody has changed this report meanwhile. Please open it again.';

interface Stored {
  /** Under the names of the record */
  fields: Readonly<Record<string, unknown>>;
  /** Where it was reported. */
  place: Partial<Place>;
  measures: readonly Measure[];
  persons: readonly InjuredPerson[];
}

/** An incident report as far as it has been filled in, with the lists to choose from. Lives as long as its page. */
@Injectable()
export class IncidentDraft {
  private readonly api = inject(RestApi);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);

  /** The report that is being changed, as its list knew it. */
  readonly edited = routeParam('isEdit') === '1' ? routeRecord<IncidentReport>('incDetails') : null;
  /** The whole of it, as it is stored by now. */
  readonly stored = new Reading(() => (this.edited ? this.read(this.edited) : undefined));

  private readonly saveTyped: SaveTyped = {
    section: (other_section) =>
      created('section', this.api.saveOtherSectionIncReporting({ ...this.siteIds(), other_section })),
    location: (other_location) =>
      created('location', this.api.saveOtherLocationIncReporting({ ...this.siteIds(), other_location })),
    // These travel by name.
    structure: async (other_structure) => {
      await created('structure', this.api.saveOtherStructureIncReporting({ other_structure }));
      return other_structure;
    },
    extinguisher: async (other_extinguished) => {
      await created('extinguished by', this.api.saveOtherFireExtByIncReporting({ other_extinguished }));
      return other_extinguished;
    },
  };
  readonly fields = reportFields(!!this.edited, this.saveTyped);
  private readonly all: Field[] = Object.values(this.fields).flatMap((group) => Object.values(group));
  readonly measures = measureRows();
  readonly persons = signal<readonly InjuredPerson[]>([]);
  readonly pictures = signal<readonly Attachment[]>([]);
  /** How many pictures the edited report has already. */
  readonly storedPictures = new Reading(async () => {
    if (!this.edited) return 0;
    const { images } = rowsOf(await this.api.getIRReportsDetailsFinal({ id: this.edited.id }))[0];
    return images?.length ?? 0;
  });

  private readonly isNearMiss = computed(() =>
    isNearMiss(this.fields.incident.type.choice.chosen()?.inc_type_name),
  );
  /** How many persons were injured. */
  readonly injured = computed(() =>
    this.isNearMiss() ? 0 : Number.parseInt(this.fields.place.injured.value(), 10) || 0,
  );

  /** Where the phone is. */
  private here: Place = { lattitude: 0, longitude: 0 };
  /** Where the stored report was made, if the server tells. */
  private place: Partial<Place> = {};
  /** The server's own, once it has told it. */
  private id = this.edited?.id;
  /** The first record that the server may have taken, as text: until it tells the identifier, it takes all others for it. */
  private taken?: string;
  private readonly found = new Found<Stored['fields']>();
  /** Stays the same when a save is tried again, so that the server knows the report. */
  private readonly incident_report_id = this.edited?.incident_report_id ?? createUniqueIdForIR();
  private areHeadsLost = false;
  private readonly asked = new Map<unknown, { site: Site; rows: Promise<unknown> }>();
  private readonly site = computed((): Site => {
    const { organisation, site } = this.fields.incident;
    return { organisation: organisation.choice.id() ?? '', plant: site.choice.id() ?? '' };
  });
  /** Once both are known; lists and choices that belong to them follow it. */
  private readonly siteKey = computed(() => {
    const { organisation, plant } = this.site();
    return organisation && plant ? [organisation, plant] : undefined;
  });

  constructor() {
    const { incident, place, reportedBy, reportedTo, facts } = this.fields;
    for (const { choice } of [incident.shift, reportedBy.shift, reportedTo.shift]) {
      choice.follow(incident.organisation.choice.id, () => this.listed(lookups.shifts));
    }
    place.section.choice.follow(this.siteKey, () => this.listed(lookups.sections));
    place.area.choice.follow(this.siteKey, () => this.listed(lookups.areas));
    place.location.choice.follow(this.siteKey, () => this.listed(lookups.locations));
    void facts.structure.choice.load(() => this.listed(lookups.structures));
    void facts.extinguisher.choice.load(() => this.listed(lookups.extinguishers));
    first(this.stored, (stored) => this.fill(stored));
    if (this.edited) this.followEdited(this.edited);
    else this.followNew();
    emptyHidden(this.all);
    void currentPosition().then((position) => {
      if (position) this.here = { lattitude: position.latitude, longitude: position.longitude };
    });
  }

  /** Creates the entries typed in these fields while the user goes on. "Save" waits for them, or tries again. */
  createTyped(fields: readonly Field[]): void {
    recordOf(fields).catch((error) => this.overlays.toastMsgLong(refusal(error)!));
  }

  wrongCount(): string | undefined {
    const count = this.injured();
    const listed = this.persons().length;
    if (listed < count) {
      return `Please enter Details of ${count} Injured ${count === 1 ? 'Person' : 'Persons'}.`;
    }
    return listed > count
      ? `Only ${count} injured people details shoule be entered. Please remove other details.`
      : undefined;
  }

  /**
   * Sends what is entered by now, and gives the identifier that pictures need. Where the answer to an earlier try got
   * lost, what has changed since goes as an edit.
   */
  async save(): Promise<Answer<Id>> {
    const record = await this.record();
    if (await this.isOutdated(record)) return { success: 0, message: outdated, data: 0 };
    if (this.id === undefined) {
      const text = JSON.stringify(record);
      const first = this.taken ?? text;
      let answer: Answer<Id>;
      try {
        answer = await this.api.saveIncidentIR(record);
      } catch (error) {
        if (mayHaveArrived(error)) this.taken = first;
        throw error;
      }
      if (refused(answer)) return answer;
      this.taken = first;
      const isWhole = first === text;
      this.id = (isWhole && !this.pictures().length ? answer : identified(answer)).data;
      if (isWhole) return answer;
    }
    const edit = { ...record, updateId: this.id };
    return { ...(await this.found.save(() => this.api.saveIncidentIR(edit))), data: this.id };
  }

  /** Reporter and unit head may both change a report, and each edit sends all of it. */
  private async isOutdated(record: object): Promise<boolean> {
    const { edited } = this;
    const found = this.found.what;
    if (!edited || !found) return false;
    const now = await meanwhile(this.read(edited));
    return !!now && Object.keys(record).some((name) => !readAlike(now.fields[name], found[name]));
  }

  /** The record that the server gets. */
  async record(): Promise<object> {
    const { edited, injured } = this;
    return {
      incident_report_id: this.incident_report_id,
      reported_by_id: edited ? edited.reported_by_id : this.user.userId,
      short_name: 'ABCD',
      lattitude: this.place.lattitude ?? this.here.lattitude,
      longitude: this.place.longitude ?? this.here.longitude,
      // Of the two only the one that shows has a value.
      shift_incharge_id: null,
      area_incharge_id: null,
      ...(await recordOf(this.all)),
      ...(this.isNearMiss() && { injured_person: 0 }),
      immediate_corrective: this.measures.rows(),
      injured_response: injured() ? this.persons() : [],
    };
  }

  /** All or nothing: a save would wipe out what is missing. */
  private async read({ id, org_ref_id, plant_ref_id }: IncidentReport): Promise<Stored | undefined> {
    const site = { organisation: org_ref_id ?? '', plant: plant_ref_id ?? '' };
    const [report, answer] = await Promise.all([
      storedReport(this.api, site, id),
      this.api.nodeGetIncReportDetails({ ir_ref_id: id }),
    ]);
    const [details] = rowsOf(answer);
    if (!report || !details) return undefined;
    const measures = storedList<Measure>(details.immediate_corrective);
    if (measures === undefined) return undefined;
    return {
      fields: { ...details, ...report },
      place: { lattitude: details.lattitude, longitude: details.longitude },
      measures: measures ?? [],
      persons: details.injured_response ?? [],
    };
  }

  private fill({ fields, place, measures, persons }: Stored): void {
    this.found.what = fields;
    this.place = place;
    fillFrom(fields, this.all);
    const { incharge, shiftIncharge, areaIncharge } = this.fields.place;
    if (shiftIncharge.choice.chosen()) incharge.value.set('Shift');
    if (areaIncharge.choice.chosen()) incharge.value.set('Area');
    this.measures.rows.set(measures);
    this.persons.set(persons);
  }

  private siteIds(): object {
    const { organisation, plant } = this.site();
    return { org_ref_id: organisation, plant_ref_id: plant };
  }

  private followNew(): void {
    const { incident, place } = this.fields;
    const [organisation, site] = [incident.organisation.choice, incident.site.choice];
    const plantID = routeParam('plantID');
    // Its name comes with the list.
    if (plantID) site.chosen.set({ id: Number(plantID), name: '' });
    void organisation.load(() => this.ownOrganisation());
    void site.load(sites());
    void incident.type.choice.load(() => this.listed(lookups.types));

    place.department.choice.follow(this.siteKey, () => this.departments(this.site().plant));
    onRetry(() => {
      if (this.areHeadsLost && !place.department.choice.loading()) void place.department.choice.reload();
    });
    place.departmentHead.choice.follow(
      place.department.choice,
      async () => place.department.choice.chosen()?.heads ?? [],
    );
    place.unitHead.choice.follow(this.siteKey, () => this.staff(({ head_type }) => sameId(head_type, 2)));
    place.shiftIncharge.choice.follow(this.siteKey, () =>
      this.staff(({ head_type }) => sameId(head_type, 1)),
    );
    place.areaIncharge.choice.follow(place.area.choice, (area) =>
      this.staff(
        ({ area_employee_role, area_ref_id }) =>
          sameId(area_employee_role, 1) &&
          String(area_ref_id ?? '')
            .split(',')
            .some((one) => sameId(one.trim(), area)),
      ),
    );

    effect(() => {
      if (!organisation.chosen()) organisation.chosen.set(organisation.rows()?.[0]);
    });
    const shiftIncharges = computed(() => place.shiftIncharge.choice.rows()?.length);
    effect(() => {
      const count = shiftIncharges();
      // Another site, or one where nobody else can be in charge
      if (!count) place.incharge.value.set(count === 0 ? 'Area' : '');
    });
    effect(() => {
      if (!this.isNearMiss()) return;
      place.injured.value.set('0');
      this.persons.set([]);
    });
  }

  /** What can't be changed needs no list but for its name. */
  private followEdited({ org_ref_id, org_name, plant_ref_id, plant_name }: IncidentReport): void {
    const { incident, place } = this.fields;
    incident.organisation.choice.chosen.set({ id: org_ref_id ?? '', org_name: org_name ?? '' });
    incident.site.choice.chosen.set({ id: plant_ref_id ?? '', name: plant_name ?? '' });
    for (const { choice } of [
      place.departmentHead,
      place.unitHead,
      place.shiftIncharge,
      place.areaIncharge,
    ]) {
      choice.follow(this.siteKey, () => this.staff());
    }
  }

  private async ownOrganisation(): Promise<Organisation[]> {
    const [{ organization_ref_id }] = rowsOf(await this.api.nodeGetIncOrgDetails({}));
    return organisation(this.api, organization_ref_id);
  }

  /** Those that have a head, in the server's order. One whose heads are refused is missing, one whose got lost for now. */
  private async departments(plantRefID: Id): Promise<HeadedDepartment[]> {
    this.areHeadsLost = false;
    const headTypes = [3, 4, 6];
    const query = { plantRefID, head_type: headTypes };
    const departments = rowsOf(await this.api.getNodeDeptListByPlant(query)).map(async (department) => {
      const deptRefID = department.department_ref_id;
      const employees = await this.api
        .getIRDeptEmpList({ plantRefID, deptRefID })
        .then(rowsOf)
        .catch((error) => {
          if (mayHaveArrived(error)) this.areHeadsLost = true;
          return [];
        });
      return {
        ...department,
        heads: employees.filter(({ head_type }) => headTypes.includes(Number(head_type))),
      };
    });
    const headed = (await Promise.all(departments)).filter(({ heads }) => heads.length);
    // None is not the same as none that is known.
    if (!headed.length && this.areHeadsLost) throw new Error('The heads of the departments got lost.');
    return headed;
  }

  private async staff(wanted: (employee: Employee) => boolean = () => true): Promise<Employee[]> {
    return (await this.listed(lookups.employees)).filter(wanted);
  }

  /** The list of the report's site. Several fields may offer the same one, which is asked for once. */
  private listed<Row>(lookup: Lookup<Row>): Promise<readonly Row[]> {
    const site = this.site();
    const known = this.asked.get(lookup);
    if (known?.site === site) return known.rows as Promise<readonly Row[]>;
    const rows = lookup.ask(this.api, site);
    this.asked.set(lookup, { site, rows });
    rows.catch(() => this.asked.delete(lookup));
    return rows;
  }
}
