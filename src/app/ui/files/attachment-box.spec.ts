import { TestBed } from '@angular/core/testing';
import { Overlays } from '../../core/screen/overlays';
import { AttachmentBox } from './attachment-box';

it('refuses the file that would use up the room, and says so', async () => {
  const toastMsg = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: Overlays, useValue: { toastMsg } }] });
  const fixture = TestBed.createComponent(AttachmentBox);
  fixture.componentRef.setInput('bytes', 10);
  await fixture.whenStable();
  const chooser = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  for (const text of ['12345', '67890', '6789']) {
    Object.defineProperty(chooser, 'files', { value: [new File([text], text)], configurable: true });
    chooser.dispatchEvent(new Event('change'));
  }
  expect(fixture.componentInstance.items().map((item) => (item as File).name)).toEqual(['12345', '6789']);
  expect(toastMsg.mock.calls).toEqual([['Sorry. Adding this image exceeds the maximum upload limit.']]);
});
