import { Injectable } from '@angular/core';
import { Id } from './identifiers';
import * as codes from './permit-codes';
import type { Overlays } from './screen/overlays';
import { TransportError, refused } from './wire/answer';
import { encrypt } from './wire/cipher';
import { API, Endpoint } from './wire/endpoints';
import { decryptResponse, exchange, patience } from './wire/exchange';

type Flag = boolean | number | undefined;
type Files = readonly Blob[];
/**
 * Files, or the empty text that stands for an empty signature pad. What the user chose is a `File` and travels under
 * its own name; a photo or a drawing is a bare `Blob` and travels as "blob".
 */
type Image = Blob | '' | Files;

export interface PendingUpload {
  /** Sends the form once; nothing is sent before. */
  start(): Promise<unknown>;
}

/** One that can also wait on the device for a network. */
export interface KeepableUpload extends PendingUpload {
  readonly path: string;
  readonly form: UploadForm;
}

/** The parts of a form in the order in which they are sent; all but the files travel encrypted. */
export interface UploadForm {
  image: Image;
  [field: string]: unknown;
}

/** A form for one of the upload paths. These take no access headers, and most answer in plain. */
export function upload(path: string, form: UploadForm): KeepableUpload {
  const files = [form.image].flat();
  return {
    path,
    form,
    start: async () => {
      const body = new FormData();
      for (const [name, value] of Object.entries(form)) {
        if (name === 'image') files.forEach((file) => body.append(name, file));
        else body.append(name, encrypt(JSON.stringify(value)));
      }
      const bytes = files.reduce((sum, file) => sum + (file ? file.size : 0), 0);
      const signal = AbortSignal.timeout(patience.uploading(bytes));
      return decryptResponse(await exchange(path, { body, signal }));
    },
  };
}

/** Names what the user has to take or choose again. */
export function sayUnreadable(names: readonly string[], overlays: Overlays): void {
  const message = `Could not be read and was not uploaded: ${names.join(', ')}`;
  // No toast: the next one would take its place.
  if (names.length) void overlays.ask({ message, yes: 'OK' });
}

/** Sends it once, and tells what became of it: "lost" got no answer. */
export const outcomeOf = (pending: PendingUpload): Promise<'arrived' | 'refused' | 'lost'> =>
  pending.start().then(
    (answer) => (refused(answer) ? 'refused' : 'arrived'),
    (error) => (error instanceof TransportError ? 'refused' : 'lost'),
  );

/** Sends until everything has arrived or the users leave it, wherever they are by then. */
export async function insist(pending: PendingUpload, overlays: Overlays): Promise<boolean> {
  for (;;) {
    if ((await outcomeOf(pending)) === 'arrived') return true;
    const question = { message: 'Some files could not be sent.', yes: 'Try again', no: 'Leave', firm: true };
    if (!(await overlays.ask(question))) return false;
  }
}

/** The order in which files travel, and in which the server lists them. */
function inOrder(files: Files, first: 'photos' | 'chosen'): Files {
  const isFirst = (file: Blob) => file instanceof File === (first === 'chosen');
  return [...files.filter(isFirst), ...files.filter((file) => !isFirst(file))];
}

/** The uploads of every form section. An empty identifier is one that only the answer to the record tells. */
@Injectable({ providedIn: 'root' })
export class FileUploadService {
  // Profile, checklists and accident reports
  readonly uploadProfileImage = (image: Image, id: Id) =>
    upload(API.API_N_INC_USER_IMAGE, { id, file_type: '1', image });
  readonly uploadFileInspection = (files: Files, answerId: Id) =>
    upload(API.API_ANSWER_IMAGE, { image: inOrder(files, 'photos'), answerId });
  readonly uploadDynamicQueDocument = bare(API.API_DYNAMIC_QUE_UPLOAD_IMAGE);
  /** Ahead of a report. */
  readonly uploadAccidentFilesAndImages = (files: Files) =>
    upload(API.API_ACCIDENT_IMAGE, { filetype: '1', image: inOrder(files, 'photos') });
  /** For a report that is stored already. */
  readonly uploadAccidentReportFiles = owned(API.API_ACCIDENT_IMAGE, 'id');

  // Observations and incident reports
  readonly uploadIncidentImages = owned(API.API_N_INC_IMAGE, 'id');
  readonly uploadIRImages = owned(API.API_IR_SAVE_INCIMAGES, 'ir_ref_id');
  readonly uploadSORecomendationImages = owned(API.API_SO_RECOM_IMAGE, 'incidentId');
  readonly uploadActionPointImage = bare(API.API_ACT_POINT_IMG);
  readonly uploadImagesPL_api = (id: Id, files: Files) =>
    upload(API.API_N_INC_IP_IMAGE, { id, filetype: 1, image: inOrder(files, 'photos') });
  readonly uploadImagesUAUC3Progress_api = (id: Id, files: Files) =>
    upload(API.API_PROGRESS_UAUC3_IMAGE, {
      id,
      filetype: 1,
      previous_image: '',
      image: inOrder(files, 'photos'),
    });
  readonly uploadImagesCL_api = closure(API.API_N_INC_CL_IMAGE);
  readonly uploadImagesCloseUAUC3_api = closure(API.API_CLOSE_UAUC3_IMAGE);

  // Classic permits
  readonly uploadAllFiles = (files: Files, permitId: Id, type: string) =>
    this.uploadPTWImage(inOrder(files, 'chosen'), permitId, type);
  readonly uploadPTWImage = classic(API.API_N_PTW_UPLOAD_IMAGE);
  readonly uploadPTW_S_Image = classic(API.API_N_PTW_UPLOAD_S_IMAGE);

  // Signatures of electronic permits
  readonly uploadEPTW_S_Image = signed(API.API_EPTW_UPLOAD_SIGNATURE);
  readonly uploadEPTW_S_Image_INIT_GENERAL = signed(API.API_EPTW_INITIATOR_GENERAL_SIGN);
  readonly uploadEPTW_S_Image_CLOSURE = signed(API.API_EPTW_CLOSURE_SIGN);
  readonly uploadEPTW_S_Image_ISSUER = (image: Image, eptwId: Id, permit_type: Id, is_online: Id) =>
    upload(API.API_EPTW_UPLOAD_ISSUER_SIGN, {
      permit_user_type: String(codes.EPTW_QUE_FOR_ISSUER),
      image,
      eptwId,
      filetype: '1',
      permit_type,
      is_online,
    });
  readonly uploadEPTW_S_Image_GasTester = stage(
    API.API_EPTW_UPLOAD_GASTESTER_SIGN,
    codes.EPTW_QUE_FOR_GAS_TESTER,
  );
  readonly uploadEPTW_S_Image_ISOLATOR = stage(
    API.API_EPTW_UPLOAD_ISOLATOR_SIGN,
    codes.EPTW_QUE_FOR_ISOLATOR,
  );
  readonly uploadEPTW_S_Image_ENERGY_RESTO = stage(
    API.API_EPTW_UPLOAD_ENERGY_RESTO_SIGN,
    codes.EPTW_QUE_FOR_ENERGY_RESTORATION,
  );
  readonly uploadEPTW_S_Image_TBTRAINER = (image: Image, eptwId: Id, is_online: Id) =>
    upload(API.API_EPTW_UPLOAD_TOOLTRAINER_SIGN, { image, eptwId, filetype: '1', is_online });
  readonly uploadEPTW_S_Image_INIT_TBT = (
    image: Image,
    eptwId: Id,
    is_online: Id,
    initiator_toolkit_signer_name: string,
    initiator_toolkit_comment: string,
  ) =>
    upload(API.API_EPTW_UPLOAD_INITIATOR_TBT_SIGN, {
      image,
      eptwId,
      filetype: '1',
      is_online,
      initiator_toolkit_signer_name,
      initiator_toolkit_comment,
    });
  readonly uploadEPTW_S_Image_INITIATOR = (
    image: Image,
    eptwId: Id,
    permit_type: Id,
    is_online: Id,
    form_type: string,
  ) =>
    upload(API.API_EPTW_UPLOAD_INITIATOR_SIGN, {
      image,
      eptwId,
      filetype: '1',
      permit_type,
      is_online,
      form_type,
    });
  readonly uploadEPTW_RESCUE_PREP_SIGN = (image: Image, eptwId: Id, name: string, designation: string) =>
    upload(API.API_EPTW_RESCUE_PREPARED_SIGN, {
      image,
      eptwId,
      prepared_by_name: name,
      prepared_designations: designation,
    });
  readonly uploadEPTW_RESCUE_REVIEW_SIGN = (image: Image, eptwId: Id, name: string, designation: string) =>
    upload(API.API_EPTW_RESCUE_REVIEW_SIGN, {
      image,
      eptwId,
      review_by_name: name,
      review_designations: designation,
    });
  /** Tells the server that a stage was signed while offline; the drawing itself isn't kept. */
  readonly uploadSignatureForEPTWFromLocalStorage = (
    path: string,
    eptwId: Id,
    permit_user_type: Id,
    permit_type: Id,
  ) =>
    upload(path, {
      image: '',
      eptwId,
      filetype: '1',
      ...(permit_user_type === '' ? {} : { permit_user_type }),
      permit_type,
      is_online: '0',
    });

  // Documents of electronic permits
  readonly uploadEPTW_RESCUE_PLAN_DOCS = (files: Files, eptwId: Id, contacts: unknown) =>
    upload(API.API_EPTW_SAVE_RESCUE_PLAN_DOCS, {
      image: inOrder(files, 'chosen'),
      eptwId,
      // The server reads a text that holds the list's JSON, not the list.
      rescue_contact_no: JSON.stringify(contacts),
    });
  readonly uploadToolTrainerChklistImage = (answerId: Id, image: Image) =>
    upload(API.API_EPTW_UPLOAD_TRAINER_CHK_DOC, { image, answerId, filetype: '1' });
  readonly uploadAllMedicalFiles = papers(API.API_EPTW_UPLOAD_MEDICAL_FILES);
  readonly uploadAllGovIDFiles = papers(API.API_EPTW_UPLOAD_IDPROOF_FILES);
  readonly uploadAllCertificateFiles = papers(API.API_EPTW_UPLOAD_CERTI_FILES);
  readonly uploadESICFiles = numbered(API.API_EPTW_UPLOAD_ESIC_FILES, codes.EPTW_SLNO_ESIC);
  readonly uploadBPFiles = numbered(API.API_EPTW_UPLOAD_BP_FILES, codes.EPTW_SLNO_BP);
  readonly uploadGOVIDNewFiles = numbered(API.API_EPTW_UPLOAD_GOVID_FILES, codes.EPTW_SLNO_GOVID);
  readonly uploadAssesmentFiles = numbered(API.API_EPTW_UPLOAD_ASSESMENT_FILES, codes.EPTW_SLNO_ASEESMENT);
  readonly uploadPowerToolsFiles = numbered(
    API.API_EPTW_UPLOAD_POWER_TOOLS_FILES,
    codes.EPTW_SLNO_POWER_TOOLS,
  );
  readonly uploadInsulatedFiles = numbered(API.API_EPTW_UPLOAD_INSULATED_FILES, codes.EPTW_SLNO_INSULATED);
  readonly uploadRotatingFiles = numbered(API.API_EPTW_UPLOAD_ROTATING_FILES, codes.EPTW_SLNO_ROTATING);
  readonly uploadPPEFiles = numbered(API.API_EPTW_UPLOAD_PPE_FILES, codes.EPTW_SLNO_PPE);
  readonly uploadCompetencyFiles = numbered(API.API_EPTW_UPLOAD_COMPETENCY_FILES, codes.EPTW_SLNO_COMPETENCY);
  readonly uploadSafetyHarnessFiles = numbered(
    API.API_EPTW_UPLOAD_SAFETY_HARNESS_FILES,
    codes.EPTW_SLNO_SAFETYHARNESS,
  );

  // Second names of uploads that stand above; no screen calls them by these
  readonly uploadImage = this.uploadFileInspection;
  readonly uploadDynamicQueImage = this.uploadDynamicQueDocument;
  readonly uploadAccidentFiles = this.uploadAccidentFilesAndImages;
  readonly uploadIncidentFiles = this.uploadIncidentImages;
  readonly uploadIRFiles = this.uploadIRImages;
  readonly uploadSORecomendationFiles = this.uploadSORecomendationImages;
  readonly uploadActionPointDocument = this.uploadActionPointImage;
  readonly uploadFilesPL_api = this.uploadImagesPL_api;
  readonly uploadFilesUAUC3Progress_api = this.uploadImagesUAUC3Progress_api;
  readonly uploadFilesCL_api = this.uploadImagesCL_api;
  readonly uploadFilesCloseUAUC3_api = this.uploadImagesCloseUAUC3_api;
  readonly uploadPTWSignature_Upload = this.uploadPTW_S_Image;
  readonly uploadToolTrainerChklistDocument = this.uploadToolTrainerChklistImage;

  // No screen calls these: trainers sign with `uploadEPTW_S_Image_TBTRAINER`, and have no documents
  readonly uploadEPTWToolkitTrainerDocFiles = (files: Files, eptwId: Id, comment: string) =>
    upload(API.API_TOOLKIT_TRAINER_DOC, { image: inOrder(files, 'chosen'), eptwId, filetype: '1', comment });
  readonly uploadEPTWToolkitTrainerDocAndImageFiles = this.uploadEPTWToolkitTrainerDocFiles;
  readonly uploadEPTW_S_Image_TOOLTRAINER = stage(
    API.API_EPTW_UPLOAD_TOOLTRAINER_SIGN,
    codes.EPTW_QUE_FOR_TOOLKIT_TRAINER,
  );
}

function bare(path: Endpoint) {
  return (image: Image) => upload(path, { image });
}

function owned(path: Endpoint, key: string) {
  return (id: Id, files: Files) =>
    upload(path, { [key]: id, filetype: '1', image: inOrder(files, 'photos') });
}

function closure(path: Endpoint) {
  return (id: Id, files: Files, type: string) =>
    upload(path, { id, file_type: 1, image: inOrder(files, 'photos'), type });
}

function classic(path: Endpoint) {
  return (image: Image, permitId: Id, type: string) => upload(path, { image, permitId, filetype: '1', type });
}

function signed(path: Endpoint) {
  return (image: Image, eptwId: Id) => upload(path, { image, eptwId, filetype: '1' });
}

function stage(path: Endpoint, code: number) {
  return (image: Image, eptwId: Id, permit_type: Id, is_online: Id) =>
    upload(path, { image, eptwId, filetype: '1', permit_user_type: String(code), permit_type, is_online });
}

function papers(path: Endpoint) {
  return (files: Files, eptwId: Id, custodian?: Flag) =>
    upload(path, { image: inOrder(files, 'chosen'), eptwId, filetype: '1', ...custodianMark(custodian) });
}

function numbered(path: Endpoint, sl_no: string) {
  return (files: Files, eptwId: Id, custodian: Flag, doc_name: string) =>
    upload(path, { image: inOrder(files, 'chosen'), sl_no, eptwId, doc_name, ...custodianMark(custodian) });
}

function custodianMark(custodian: Flag) {
  return custodian === true || custodian === 1 ? { is_custodian_update: 'true' } : {};
}
