/*
 * Draws the card on canned server answers and checks what the user sees after a tick or an upload
 * that is taken, refused or lost. `card` sets up the services, signs in the owner of the second
 * point and returns handles for clicking and choosing files. What the card emits through `saved`
 * is fed back into its input, as a parent would do, so the whole round trip is covered.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { FileUploadService } from '../../core/file-upload';
import { LocalStore } from '../../core/local-store';
import { RestApi } from '../../core/rest-api';
import { Overlays } from '../../core/screen/overlays';
import { ActionPointsCard } from './action-points-card';

/**
 * A refusal still arrives as an answer, only with `success` 0, whereas `fail` rejects as a lost
 * connection does. The card has to cope with both.
 */
const refuse = () => Promise.resolve({ success: 0 });
const accept = () => Promise.resolve({ success: 1 });
const fail = () => Promise.reject(new Error('no network'));

/**
 * Positions count from 0, so the attachment with `id` 1 belongs to 'Paint the edge', the point of
 * user 106.
 */
const action_points = 'false,false~Fit a handrail,Paint the edge~105,106~[{"id":1,"image":"/a.png"}]';

/** Two points, the second one the user's own and still to be done. */
async function card(server: { tick?: () => unknown; upload?: () => unknown; edit?: () => unknown }) {
  // Short and long messages end up in the same list, so a test sees how many there were and in
  // which order.
  const told: string[] = [];
  const edit = vi.fn(server.edit ?? accept);
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      {
        provide: RestApi,
        useValue: {
          getNodeEMPList: () => Promise.resolve({ data: [{ id: 106, emp_name: 'Kavita Singh' }] }),
          // Reading the issue gives the same two points as the input, so no change by somebody
          // else plays a part in these tests.
          nodeGetIncDetailsObs2: () => Promise.resolve({ data: [{ action_points }] }),
          changeActionStatus: server.tick,
          saveNEditAPoints: edit,
        },
      },
      { provide: FileUploadService, useValue: { uploadActionPointImage: () => ({ start: server.upload }) } },
      {
        provide: Overlays,
        useValue: {
          toastMsg: (text: string) => told.push(text),
          toastMsgLong: (text: string) => told.push(text),
          showLoadingForDuration: () => undefined,
          dismissLoading: () => undefined,
        },
      },
    ],
  });
  // Comes before the component is created, so that the card knows from its first drawing whose
  // point is whose.
  TestBed.inject(LocalStore).set('user_id', '106');
  const fixture = TestBed.createComponent(ActionPointsCard);
  const show = (record: string) =>
    fixture.componentRef.setInput('details', { id: 1078, status: 'in progress', action_points: record });
  // `details` is a required input, and reading it before it is set would throw, so it gets its
  // value before the first rendering.
  show(action_points);
  fixture.componentInstance.saved.subscribe(show);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  return {
    told,
    edit,
    page,
    // Looks the buttons up afresh on each call, as a rendering may have replaced them.
    marks: () => [...page.querySelectorAll<HTMLButtonElement>('[role=checkbox]')],
    choose: async (file: File) => {
      const chooser = page.querySelector<HTMLInputElement>('input[type=file]')!;
      // The real property accepts nothing but a FileList, so a plain array is laid over it. The
      // new property can't be redefined, which allows one choice per input element.
      Object.defineProperty(chooser, 'files', { value: [file] });
      chooser.dispatchEvent(new Event('change'));
      await fixture.whenStable();
    },
    settle: () => fixture.whenStable(),
  };
}

describe('ActionPointsCard', () => {
  // The last two columns are the state of the mark after the answer and the number of messages
  // shown.
  it.each([
    ['keeps the tick that the server took', accept, 'true', 0],
    ['takes back a tick that was refused', refuse, 'false', 1],
    ['takes back a tick that got lost', fail, 'false', 1],
  ])('%s', async (_, tick, checked, messages) => {
    const { marks, settle, told } = await card({ tick });
    // The first point is assigned to 105, so its mark is disabled for user 106.
    expect(marks().map((mark) => mark.disabled)).toEqual([true, false]);
    marks()[1].click();
    await settle();
    expect(marks()[1].getAttribute('aria-checked')).toBe(checked);
    expect(told).toHaveLength(messages);
  });

  const plan = new File(['plan'], 'plan.pdf');

  it('adds a file to its point', async () => {
    const { choose, edit, page, told } = await card({
      upload: () => Promise.resolve({ success: 1, Image: ['/b.pdf'] }),
    });
    await choose(plan);
    // The new address joins the existing one in the entry with `id` 1, behind '/a.png', and the
    // other parts of the record stay as they were.
    expect(edit).toHaveBeenCalledWith({
      action_points: 'false,false~Fit a handrail,Paint the edge~105,106~[{"id":1,"image":"/a.png,/b.pdf"}]',
      id: 1078,
      type: 'add',
    });
    expect(told).toEqual(['Action Points updated successfully.']);
    expect(page.textContent).not.toContain('plan.pdf');
  });

  // The three cases break off at different stages: the upload rejects, it is answered without an
  // address, or the file is stored but the record is refused. `Image` is a single text here and a
  // list in the test above.
  it.each([
    ['the upload fails', { upload: fail }],
    ['the server keeps no file', { upload: refuse }],
    ['the point is not saved', { upload: () => Promise.resolve({ Image: '/b.pdf' }), edit: refuse }],
  ])('keeps the file for another try when %s', async (_, server) => {
    const { choose, page, told } = await card(server);
    await choose(plan);
    expect(told).toEqual(['Issue while uplaoding images.']);
    expect(page.textContent).toContain('plan.pdf');
    expect(page.textContent).toContain('Try again');
  });
});
