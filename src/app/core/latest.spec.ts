/*
 * Sends overlapping requests through one `latest` and checks that only the newest one's answer or
 * failure comes through; `taken` collects the answers.
 */
import { latest } from './latest';

describe('latest', () => {
  const taken: string[] = [];
  const load = latest<string>((answer) => taken.push(answer));
  const after = (ms: number, answer: string) =>
    new Promise<string>((resolve) => setTimeout(() => resolve(answer), ms));

  beforeEach(() => void taken.splice(0));

  it('drops an earlier answer that comes last', async () => {
    await Promise.all([load(after(20, 'first plant')), load(after(1, 'second plant'))]);
    expect(taken).toEqual(['second plant']);
  });

  it('is not troubled by the failure of an earlier request, but by that of the newest', async () => {
    // This one rejects after about 5 ms, when the next call has long become the newest, so
    // awaiting it below must not throw.
    const earlier = load(after(5, '').then(() => Promise.reject(new Error('late'))));
    await load(after(1, 'newest'));
    await earlier;
    expect(taken).toEqual(['newest']);
    await expect(load(Promise.reject(new Error('now')))).rejects.toThrow('now');
  });
});
