import { TestBed } from '@angular/core/testing';
import { RestApi } from '../core/rest-api';
import { Overlays } from '../core/screen/overlays';
import { NotificationBell } from './notification-bell';

describe('NotificationBell', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it('counts every 90 s while its page is visible, and keeps its count when a request fails', async () => {
    const getNodeNCount = vi.fn(async () => ({ success: true, data: [{ count: 2 }] }));
    TestBed.configureTestingModule({
      providers: [
        { provide: Overlays, useValue: {} },
        { provide: RestApi, useValue: { getNodeNCount } },
      ],
    });
    const fixture = TestBed.createComponent(NotificationBell);
    const host: HTMLElement = fixture.nativeElement;
    const shown = async () => {
      await vi.advanceTimersByTimeAsync(0);
      fixture.detectChanges();
      return host.querySelector('span')?.textContent;
    };
    expect(await shown()).toBe('02');

    getNodeNCount.mockRejectedValueOnce(new Error('no network'));
    await vi.advanceTimersByTimeAsync(90_000);
    expect(getNodeNCount).toHaveBeenCalledTimes(2);
    expect(await shown()).toBe('02');

    host.classList.add('ion-page-hidden');
    await vi.advanceTimersByTimeAsync(900_000);
    expect(getNodeNCount).toHaveBeenCalledTimes(2);

    host.classList.remove('ion-page-hidden');
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(900_000);
    expect(getNodeNCount).toHaveBeenCalledTimes(2);
  });
});
