/*
 * Checks which path and which form parts each upload sends, with `fetch` replaced by a mock so
 * that nothing leaves the test. The helper `sent` starts an upload, takes the mock's last call
 * apart and decrypts the fields, and the table compares that list with the expected one, order
 * included. The remaining tests cover what the list can't show: when the request goes out, what
 * comes back, and what happens to a bad field or a list that changes later.
 */
import { FileUploadService, PendingUpload } from './file-upload';
import { settings } from './settings';
import { decrypt } from './wire/cipher';

describe('FileUploadService', () => {
  const fetch = vi.fn<typeof globalThis.fetch>();
  const uploads = new FileUploadService();
  const photo = new Blob(['photo'], { type: 'image/jpeg' });
  // These are `File`s while the photo is a bare `Blob`, the difference by which uploads are
  // sorted. The mixed list a.pdf, photo, b.docx goes out as a.pdf, b.docx, blob with chosen files
  // first, and as blob, a.pdf, b.docx with photos first.
  const files = [new File(['a'], 'a.pdf'), new File(['b'], 'b.docx')];

  beforeEach(() => {
    vi.stubGlobal('fetch', fetch);
    // A response's body can be read only once, so each call gets a new one.
    fetch.mockReset().mockImplementation(async () => new Response('{"res":"as it came"}'));
  });
  afterEach(() => vi.unstubAllGlobals());

  /** Path and parts of the form: files by name, texts as the server decrypts them. */
  async function sent(upload: PendingUpload) {
    await upload.start();
    const [url, request] = fetch.mock.lastCall as [string, RequestInit];
    const parts = [...(request.body as FormData)].map(([name, value]) => {
      // `FormData` turns a bare `Blob` into a `File` named "blob"; an empty pad stays the text ''.
      if (name === 'image') return value instanceof File ? value.name : value;
      // What is decrypted is still JSON, so quotes tell a text from a number: filetype="1" against
      // filetype=1.
      return `${name}=${decrypt(value as string)}`;
    });
    return [url.slice(settings.NODE_URL.length), ...parts];
  }

  it.each([
    [
      'picked files under their names, then photos',
      () => uploads.uploadAllFiles([files[0], photo, files[1]], 5, 'medicalReports'),
      [
        'users/documenImage/image',
        'a.pdf',
        'b.docx',
        'blob',
        'permitId=5',
        'filetype="1"',
        'type="medicalReports"',
      ],
    ],
    [
      'progress pictures behind their fields, photos first',
      () => uploads.uploadImagesUAUC3Progress_api(5, [files[0], photo, files[1]]),
      [
        'users/observation3-progress-image',
        'id=5',
        'filetype=1',
        'previous_image=""',
        'blob',
        'a.pdf',
        'b.docx',
      ],
    ],
    [
      'closure pictures between their fields',
      () => uploads.uploadImagesCL_api('5', files, 'plantadmin'),
      ['users/incident-progress-image', 'id="5"', 'file_type=1', 'a.pdf', 'b.docx', 'type="plantadmin"'],
    ],
    [
      'an energy restoration by the isolator’s path, its pad left empty',
      () => uploads.uploadEPTW_S_Image_ENERGY_RESTO('', 5, 3, 0),
      [
        'users/isolator/signature/image',
        '',
        'eptwId=5',
        'filetype="1"',
        'permit_user_type="4"',
        'permit_type=3',
        'is_online=0',
      ],
    ],
    [
      'a stage signed offline',
      () => uploads.uploadSignatureForEPTWFromLocalStorage('users/x', 5, 3, 1),
      ['users/x', '', 'eptwId=5', 'filetype="1"', 'permit_user_type=3', 'permit_type=1', 'is_online="0"'],
    ],
    [
      'an offline signature of no stage',
      () => uploads.uploadSignatureForEPTWFromLocalStorage('users/x', 5, '', 1),
      ['users/x', '', 'eptwId=5', 'filetype="1"', 'permit_type=1', 'is_online="0"'],
    ],
    [
      'a document of the custodian',
      () => uploads.uploadBPFiles([photo], 5, 1, 'BP'),
      [
        'users/eptw/upload/bp_docs',
        'blob',
        'sl_no="2"',
        'eptwId=5',
        'doc_name="BP"',
        'is_custodian_update="true"',
      ],
    ],
    [
      'a document of somebody else',
      () => uploads.uploadAllGovIDFiles(files, 5, 0),
      ['users/eptw/idProof/file', 'a.pdf', 'b.docx', 'eptwId=5', 'filetype="1"'],
    ],
    [
      'rescue contacts as a text within the text',
      () => uploads.uploadEPTW_RESCUE_PLAN_DOCS([], 5, [{ no: 1 }]),
      ['users/eptw/upload/rescue_docs', 'eptwId=5', String.raw`rescue_contact_no="[{\"no\":1}]"`],
    ],
  ])('sends %s', async (_, upload, expected) => {
    // Equality of the whole list also catches a field too many, such as a custodian mark where the
    // argument was 0.
    expect(await sent(upload())).toEqual(expected);
  });

  it('sends nothing before it is started, no access headers, and gives the answer as it came', async () => {
    const upload = uploads.uploadActionPointImage([photo]);
    expect(fetch).not.toHaveBeenCalled();
    expect(await upload.start()).toEqual({ res: 'as it came' });
    expect(fetch).toHaveBeenCalledOnce();
    expect(fetch.mock.lastCall![1]!.headers).toBeUndefined();
  });

  it('fails when a field cannot be encrypted, rather than send it in plain or leave it out', async () => {
    // `JSON.stringify` gives undefined here, not a text. The form is built inside the async
    // `start`, ahead of the request, so the failure is a rejection and `fetch` stays untouched.
    const upload = uploads.uploadFileInspection([photo], undefined as unknown as number);
    await expect(upload.start()).rejects.toThrow();
    expect(fetch).not.toHaveBeenCalled();
  });

  it('sends the files of the moment when it was made', async () => {
    // A copy, since emptying the shared `files` would spoil other tests.
    const chosen = [...files];
    const upload = uploads.uploadFileInspection(chosen, 5);
    chosen.length = 0;
    expect(await sent(upload)).toEqual(['users/answer/image', 'a.pdf', 'b.docx', 'answerId=5']);
  });
});
