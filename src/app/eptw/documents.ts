import type { FileUploadService, KeepableUpload } from '../core/file-upload';
import type { Id } from '../core/identifiers';
import { storedList } from '../core/stored';
import { addresses } from '../ui/files/file-tiles';
import type { Permit, PermitType } from './permit';

/** What may be chosen as a document of a permit or of its stages. */
export const DOCUMENT_TYPES =
  '.csv, application/pdf,application/vnd.ms-excel,application/vnd.openxmlformats-officedocument.spreadsheetml.sheet,image/jpeg, image/png, image/jpg';

/** The documents of one numbered section, as `permit_docs` lists them. */
export interface StoredDocuments {
  sl_no: string | number;
  doc: (string | null)[] | null;
}

type DocumentUpload = (
  files: readonly Blob[],
  eptwId: Id,
  /** They belong to the custodian's version. */
  custodian: boolean,
  label: string,
) => KeepableUpload;

/** One kind of document that a permit carries. */
export interface DocumentSection {
  /** Stands behind "Upload"; with the numbered sections it is also the `doc_name` that travels. */
  label: string;
  /** Heading of the documents that the permit has already */
  storedLabel: string;
  /** Place in `permit_docs`; sections without one have a field of their own. */
  sl_no?: string;
  /** Where the permit keeps them */
  field: 'medical_files' | 'id_proof_files' | 'certificate_files' | 'permit_docs';
  /** The name under which custodians send what they keep of them */
  keptField: 'medical_records' | 'id_proof' | 'certificate' | 'permit_docs';
  /** What sends its files. */
  upload: (to: FileUploadService) => DocumentUpload;
  /** Needs at least one document, but for general work. */
  required: boolean;
  /** What is said when there is none */
  missing: string;
}

const general = (
  label: string,
  storedLabel: string,
  paper: string,
  field: DocumentSection['field'],
  keptField: DocumentSection['keptField'],
  upload: DocumentSection['upload'],
): DocumentSection => ({
  label,
  storedLabel,
  field,
  keptField,
  upload,
  required: true,
  missing: `Please upload at least one ${paper}.`,
});

const numbered = (
  sl_no: string,
  label: string,
  upload: DocumentSection['upload'],
  required = false,
): DocumentSection => ({
  label,
  storedLabel: label,
  sl_no,
  field: 'permit_docs',
  keptField: 'permit_docs',
  upload,
  required,
  missing: `Please upload at least one document for ${label}`,
});

/** In the order in which they are shown, checked and sent. */
export const DOCUMENTS: readonly DocumentSection[] = [
  general(
    'Medical Records',
    'Medical Records',
    'medical report',
    'medical_files',
    'medical_records',
    (to) => to.uploadAllMedicalFiles,
  ),
  general(
    'Valid ID Proof',
    'Valid ID Proofs',
    'valid ID proof',
    'id_proof_files',
    'id_proof',
    (to) => to.uploadAllGovIDFiles,
  ),
  general(
    'Equipment Certificate and Others',
    'Equipment Certificate and Others',
    'equipment certificate',
    'certificate_files',
    'certificate',
    (to) => to.uploadAllCertificateFiles,
  ),
  numbered('1', 'ESIC/PF/Workmen compensation policy', (to) => to.uploadESICFiles, true),
  numbered('2', 'BP, Diabetic, vision test, vertigo, epilepsy, acrophobia', (to) => to.uploadBPFiles, true),
  numbered('3', 'Govt id proof', (to) => to.uploadGOVIDNewFiles, true),
  numbered('4', 'Risk assessment for the activity', (to) => to.uploadAssesmentFiles),
  numbered('5', 'Power tools must have plug top/industrial socket', (to) => to.uploadPowerToolsFiles),
  numbered('6', 'Double insulated ISI cable to be used', (to) => to.uploadInsulatedFiles),
  numbered(
    '7',
    'Rotating parts of power tools/machines must be secured with guards',
    (to) => to.uploadRotatingFiles,
  ),
  numbered('8', 'Standard and ISI PPE’s must be issued to the workers', (to) => to.uploadPPEFiles),
  numbered('9', 'Competency certificate of workers', (to) => to.uploadCompetencyFiles, true),
  numbered('10', 'Safety harness test certificate', (to) => to.uploadSafetyHarnessFiles, true),
];

/** What a permit of this type carries. */
export const sectionsOf = ({ papers }: PermitType): DocumentSection[] =>
  DOCUMENTS.filter(({ sl_no }) => (papers === 'numbered') === !!sl_no);

export const isRequired = ({ required }: DocumentSection, { kind }: PermitType): boolean =>
  required && kind !== 'general';

/** Each field of documents as the first version has it that has one: what a version leaves out, it doesn't take out. */
export const documentFields = (...versions: readonly (Permit | undefined)[]): Permit =>
  Object.fromEntries(
    DOCUMENTS.map(({ field }) => [field, versions.map((version) => version?.[field] ?? null).find(isGiven)]),
  );

const isGiven = (stored: string | null): stored is string => stored !== null;

/** The addresses of a section's documents in one version of a permit. */
export function documentsOf(version: Permit, { field, sl_no }: DocumentSection): string[] {
  return filesIn(
    sl_no
      ? storedList<StoredDocuments>(version[field])?.find((entry) => String(entry.sl_no) === sl_no)?.doc
      : version[field],
  );
}

/** The addresses in a list, or in a field that joins them by ",". */
export function filesIn(stored: unknown): string[] {
  const list = typeof stored === 'string' ? addresses(stored) : stored;
  // The server joins what it has, also where it has nothing.
  const isThere = (file: unknown) => !!file && file !== 'null' && file !== 'undefined';
  return Array.isArray(list) ? list.filter(isThere) : [];
}
