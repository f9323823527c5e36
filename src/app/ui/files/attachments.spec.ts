import { TestBed } from '@angular/core/testing';
import { Overlays } from '../../core/screen/overlays';
import { Attachments } from './attachments';

const photo = new Blob(['photo']);
const plan = new File(['plan'], 'plan.png');
const gone = new File(['gone'], 'gone.png');
gone.slice = () => {
  throw new Error('NotFoundError');
};

describe('Attachments', () => {
  const unread = 'Could not be read and was not uploaded: gone.png';
  const unsent = 'Some files could not be sent.';
  const fails = () => Promise.reject(new Error('no network'));
  const refuses = async () => ({ success: 0 });
  const accepts = async () => ({});

  it.each([
    { name: 'everything at once', items: [plan, photo], sent: [[plan, photo]], said: [], arrived: true },
    {
      name: 'without what can no longer be read',
      items: [gone, photo],
      sent: [[photo]],
      said: [unread],
      arrived: true,
    },
    { name: 'nothing that can be read', items: [gone], sent: [], said: [unread], arrived: false },
    { name: 'nothing', items: [], sent: [], said: [], arrived: true },
    {
      name: 'again what did not arrive, as often as the user wants',
      items: [gone, plan],
      answers: [fails, refuses, accepts],
      sent: [[plan], [plan], [plan]],
      said: [unread, unsent, unsent],
      arrived: true,
    },
    {
      name: 'no more once they leave it',
      items: [plan],
      answers: [fails, fails],
      tries: 1,
      sent: [[plan], [plan]],
      said: [unsent, unsent],
      arrived: false,
    },
  ])('sends $name', async ({ items, answers = [accepts], tries = 9, sent, said, arrived }) => {
    const told: string[] = [];
    const ask = async ({ message }: { message: string }) => (
      told.push(message),
      message === unsent && tries-- > 0
    );
    TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: { ask } }] });
    const requests: Blob[][] = [];
    const upload = TestBed.inject(Attachments).upload(items, (files) => ({
      start: () => answers[requests.push(files) - 1](),
    }));
    expect(await upload).toBe(arrived);
    expect([requests, told]).toEqual([sent, said]);
  });

  it('names in one question what did not arrive of several parts, and begins with what had no try', async () => {
    const told: string[] = [];
    const ask = async ({ message }: { message: string }) => !!told.push(message);
    const overlays = { ask, showLoadingForDuration: vi.fn(), dismissLoading: async () => undefined };
    TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: overlays }] });
    const requests: [string, number][] = [];
    const part = (name: string, items: Blob[], answers = [accepts]) => ({
      name,
      items,
      send: (files: Blob[]) => ({
        start: () => (requests.push([name, files.length]), answers.shift()!()),
      }),
    });
    const parts = [
      part('Lists', [gone, photo]),
      part('Tests', [], [fails, refuses, accepts]),
      part('Plans', [plan], [refuses, accepts]),
    ];
    await TestBed.inject(Attachments).uploadAll(parts, 'Sending');
    expect(requests).toEqual([
      ['Lists', 1],
      ['Tests', 0],
      ['Plans', 1],
      ['Tests', 0],
      ['Plans', 1],
      ['Tests', 0],
    ]);
    expect(told).toEqual([
      'Could not be sent: Tests, Plans',
      'Could not be sent: Tests, Plans',
      'Could not be read and was not uploaded: Lists (gone.png)',
    ]);
  });

  it('gives the addresses of what it sends ahead of a record, and fails when nothing was kept', async () => {
    TestBed.configureTestingModule({
      providers: [{ provide: Overlays, useValue: { ask: async () => true } }],
    });
    const store = (items: Blob[], answer: () => Promise<unknown>) =>
      TestBed.inject(Attachments).store(items, () => ({ start: answer }));
    expect(await store([plan, photo], async () => ({ Image: '/a.png,/b.png' }))).toEqual([
      '/a.png',
      '/b.png',
    ]);
    expect(await store([plan], async () => ({ Image: ['/a.png'] }))).toEqual(['/a.png']);
    expect(await store([gone], fails)).toEqual([]);
    for (const answer of [fails, refuses, accepts]) await expect(store([plan], answer)).rejects.toThrow();
  });
});
