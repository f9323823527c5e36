import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { StoredAccident } from './accidents';
import type { Category, Location } from './categories';
import type { StoredAssignment, StoredReply } from './checklists';
import type { ClassicPermit } from './classic-permits';
import type { IncidentEntry, StoredIncident } from './incident-reports';
import type { Notice } from './notifications';
import type { Observation } from './observations';
import type { Employee } from './people';
import type { PermitAnswer } from './permit-stages';
import type { Campus, CampusLocation, ConfinedSpace, Permit } from './permits';
import type { Area, Department, Organisation, Plant } from './places';
import { seed } from './seed/seed';

export interface Data {
  organisations: Organisation[];
  plants: Plant[];
  areas: Area[];
  departments: Department[];
  locations: Location[];
  categories: Category[];
  employees: Employee[];
  /** Salted hashes by employee. */
  passwords: Record<number, string>;
  /** Who is signed in, by the hash of their token. */
  sessions: Record<string, number>;
  notices: Notice[];
  observations: Observation[];
  campuses: Campus[];
  campusLocations: CampusLocation[];
  confinedSpaces: ConfinedSpace[];
  permits: Permit[];
  permitAnswers: PermitAnswer[];
  classicPermits: ClassicPermit[];
  incidentReports: StoredIncident[];
  incidentEntries: IncidentEntry[];
  accidents: StoredAccident[];
  checklistAssignments: StoredAssignment[];
  checklistReplies: StoredReply[];
}

/** All data in memory, written through to one file. */
export class Store {
  #data: Data;
  #written = '';
  readonly #file: string;

  constructor(folder: string, fresh: boolean) {
    mkdirSync(folder, { recursive: true });
    this.#file = join(folder, 'data.json');
    const known = fresh ? undefined : read(this.#file);
    this.#data = known ? complete(known, seed()) : seed();
    this.#write();
  }

  /** Runs one step whole or not at all: what it changes is on disk when this returns, and undone when it throws. */
  change<Result>(step: (data: Data) => Result): Result {
    try {
      const result = step(this.#data);
      this.#write();
      return result;
    } catch (error) {
      this.#data = JSON.parse(this.#written) as Data;
      throw error;
    }
  }

  #write(): void {
    const text = JSON.stringify(this.#data);
    if (text === this.#written) return;
    // Renaming replaces the file in one go: a crash leaves the old one or the new one, never a half.
    writeFileSync(`${this.#file}.new`, text);
    renameSync(`${this.#file}.new`, this.#file);
    this.#written = text;
  }
}

/** Data written before a feature came gets its sample data, its flag and the people's part in it. */
function complete(known: Data, samples: Data): Data {
  const sampleOf = <Row extends { id: number }>(rows: Row[], { id }: Row) =>
    rows.find((row) => row.id === id);
  return {
    ...samples,
    ...known,
    employees: [
      ...known.employees.map((row) => ({ ...sampleOf(samples.employees, row), ...row })),
      ...samples.employees.filter((row) => !sampleOf(known.employees, row)),
    ],
    organisations: known.organisations.map((row) => ({
      ...row,
      features: { ...sampleOf(samples.organisations, row)?.features, ...row.features },
    })),
  };
}

function read(file: string): Data | undefined {
  let text;
  try {
    text = readFileSync(file, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
    throw error;
  }
  try {
    return JSON.parse(text) as Data;
  } catch {
    throw new Error(`${file} can't be read; start with --fresh to replace it by the sample data.`);
  }
}
