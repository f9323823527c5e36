import { Type } from '@angular/core';
import { bagAddOutline, createOutline, eyeOutline, listCircleOutline, listOutline } from 'ionicons/icons';
import { AccessFlags, Feature, isOffered } from '../core/access-flags';
import { accidentCharts } from './accident-charts';
import { ChartRow } from './chart-section';
import { ChecklistSection } from './checklist-section';
import { incidentCharts } from './incident-charts';
import { ObservationSection } from './observation-section';
import { PermitSection } from './permit-section';
import { PtwSection } from './ptw-section';

/** One feature's part of the dashboard. */
export interface Section {
  /** What remembers the choice of it. */
  id: string;
  name: string;
  icon: string;
  /** Any of them offers it. */
  features: Feature[];
  /** Where other ones decide whether it opens again at the next visit. */
  keptBy?: Feature[];
  heading?: string;
  /** Gets the input `open`. */
  component?: Type<unknown>;
  /** For a section that is nothing but charts. */
  charts?: ChartRow[];
}

const sections: Section[] = [
  {
    id: '1',
    name: 'UA/UC',
    icon: createOutline,
    features: ['issue_selected', 'observation2_selected', 'observation3_selected'],
    component: ObservationSection,
  },
  {
    id: '2',
    name: 'Inspection',
    icon: listOutline,
    features: ['checklist_selected'],
    component: ChecklistSection,
  },
  {
    id: '3',
    name: 'PTW',
    icon: listCircleOutline,
    features: ['work_permit_selected'],
    component: PtwSection,
  },
  { id: '4', name: 'SD', icon: bagAddOutline, features: ['sd_selected'], heading: 'SD' },
  { id: '5', name: 'AIR', icon: eyeOutline, features: ['accident_selected'], charts: accidentCharts },
  {
    id: '6',
    name: 'EPTW',
    icon: listCircleOutline,
    features: ['eptw_permit_selected'],
    component: PermitSection,
  },
  {
    id: '7',
    name: 'UA-UC',
    icon: createOutline,
    features: ['observation4_selected'],
    keptBy: ['observation3_selected'],
    heading: 'Observation 3.0 dashboard',
  },
  {
    id: '8',
    name: 'IR',
    icon: 'assets/imgs/injury1.svg',
    features: ['ir_selected'],
    charts: incidentCharts,
  },
];

export const offeredSections = (flags: AccessFlags) =>
  sections.filter(({ features }) => isOffered(features, flags));

/** The remembered section while its feature is on, else the first on offer. */
export function openSection(remembered: string | null, flags: AccessFlags): Section | undefined {
  const chosen = sections.find(({ id }) => id === remembered);
  if (chosen && isOffered(chosen.keptBy ?? chosen.features, flags)) return chosen;
  return offeredSections(flags)[0];
}
