import { SentPictures } from './sent-pictures';

describe('SentPictures', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['arrived', async () => ({ success: 1 }), 2],
    ['were refused', async () => ({ success: 0 }), 0],
    ['got lost', () => Promise.reject(new Error('lost')), 0],
  ])('are expected while they are on their way, and a while after they %s', async (_, answer, after) => {
    const pictures = new SentPictures();
    const send = () => new Promise((resolve) => setTimeout(resolve, 200_000)).then(answer);
    const upload = pictures.follow({ start: send }, 'report 7', 2);
    const seen = async (ms: number) => {
      await vi.advanceTimersByTimeAsync(ms);
      return pictures.expected('report 7');
    };
    expect(await seen(0)).toBe(0);
    upload.start().catch(() => undefined);
    expect(await seen(199_000)).toBe(2);
    expect(await seen(2_000)).toBe(after);
    expect(await seen(120_000)).toBe(0);
  });
});
