import { TestBed } from '@angular/core/testing';
import { Overlays } from '../core/overlays';
import { Attachments } from './attachments';

const photo = new Blob(['photo']);
const plan = new File(['plan'], 'plan.png');
const gone = new File(['gone'], 'gone.png');
gone.slice = () => {
  throw new Error('NotFoundError');
};

describe('Attachments', () => {
  it.each([
    { name: 'photos first', items: [plan, photo], sent: [photo, plan], said: [] },
    {
      name: 'without what can no longer be read',
      items: [gone, photo],
      sent: [photo],
      said: ['Could not be read and was not uploaded: gone.png'],
    },
    {
      name: 'a refusal',
      items: [plan],
      sent: [plan],
      answer: { success: 0 },
      said: ['Issue while uplaoding images.'],
    },
    { name: 'a failure', items: [plan], sent: [plan], answer: null, said: ['Issue while uplaoding images.'] },
    { name: 'nothing', items: [], sent: undefined, said: [] },
  ])('sends $name', async ({ items, sent, said, answer = { success: 1 } }) => {
    const told: string[] = [];
    const overlays = { toastMsgLong: (text: string) => told.push(text) };
    TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: overlays }] });
    let files: Blob[] | undefined;
    await TestBed.inject(Attachments).upload(items, (given) => {
      files = given;
      return { start: () => (answer ? Promise.resolve(answer) : Promise.reject(new Error('no network'))) };
    });
    expect(files).toEqual(sent);
    expect(told).toEqual(said);
  });
});
