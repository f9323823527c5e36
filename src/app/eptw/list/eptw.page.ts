import { Component, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent, IonFab, IonFabButton, IonIcon } from '@ionic/angular';
import { addIcons } from 'ionicons';
import { addOutline } from 'ionicons/icons';
import { filter, skip } from 'rxjs';
import { ConnectionService } from '../../core/connection';
import { sameId } from '../../core/identifiers';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import { PermitPage, RestApi, rowsOf } from '../../core/rest-api';
import { reloadSignal } from '../../core/screen/data-changed';
import { Navigation, onReturn } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { SignedInUser } from '../../core/signed-in-user';
import { within } from '../../core/within';
import { Page, PagedList, anyFieldHolds } from '../../ui/lists/paged-list';
import { PullToRefresh } from '../../ui/lists/pull-to-refresh';
import { NotificationBell } from '../../ui/notification-bell';
import { PageHeader } from '../../ui/page-header';
import { OwnPart } from '../own-part';
import { type Permit, typeOf } from '../permit';
import { Preload } from '../preload';
import { permitsOfPlant } from '../queries';
import { statusText } from '../steps';
import { editRole } from './edit-role';
import { PermitCard } from './permit-card';

addIcons({ addOutline });

/** What nobody means who searches for a number. */
const unsearched = /_id|lat_long|_sign|signature|^(latitude|longitude|individual_protection|cancelled_by)$/;

/** The electronic permits of the user's plant. */
@Component({
  selector: 'app-eptw',
  templateUrl: './eptw.page.html',
  styles: `
    /* Room under the last cards for the button that floats over them. */
    ion-content {
      --padding-bottom: 80px;
    }
  `,
  imports: [
    IonContent,
    IonFab,
    IonFabButton,
    IonIcon,
    NotificationBell,
    PageHeader,
    PagedList,
    PermitCard,
    PullToRefresh,
  ],
})
export default class EptwPage {
  private readonly api = inject(RestApi);
  private readonly connection = inject(ConnectionService);
  private readonly offline = inject(OfflineStorage);
  private readonly overlays = inject(Overlays);
  protected readonly navigation = inject(Navigation);
  protected readonly part = inject(OwnPart);
  protected readonly user = inject(SignedInUser);

  /** Opened by its own address, outside the tab bar. */
  protected readonly alone = !!inject(ActivatedRoute).snapshot.data['alone'];
  protected readonly emptyText = signal('');
  protected readonly endText = signal('');
  private readonly list = viewChild<PagedList<Permit>>(PagedList);

  constructor() {
    void inject(Preload).keepAll();
    onReturn(() => this.list()?.revisit());
    const refresh = () => this.list()?.refresh();
    reloadSignal('dataUpdateAdminEPTW').onChange(refresh);
    this.connection.connectionState.pipe(skip(1), filter(Boolean), takeUntilDestroyed()).subscribe(refresh);
  }

  protected readonly reload = () => this.list()?.reload();

  protected readonly fetch = async (page: number): Promise<Page<Permit>> => {
    if (page === 1) return this.firstPage();
    if (!this.connection.isConnectionAvailable()) {
      this.endText.set('Please connect to internet to load more data');
      return { rows: [], pages: page };
    }
    const answer = await this.api.getEPTWListDetails(permitsOfPlant(this.user, { page }));
    return { rows: this.own(answer), pages: answer.pages };
  };

  private async firstPage(): Promise<Page<Permit>> {
    const query = permitsOfPlant(this.user, { page: 1 });
    const part = this.part.refresh();
    const [answer] = await Promise.all([this.api.getEPTWList(query), within(5000, part)]);
    // Which permits the user sees may turn out later.
    const before = this.part.isInitiator();
    void part.then(() => {
      if (this.part.isInitiator() !== before) void this.list()?.refresh();
    });
    // Unknown doesn't read like none.
    this.emptyText.set(answer ? 'No Data available' : 'List not available');
    this.endText.set('End of List');
    const rows = this.own(answer ?? { data: this.offline.retrieveEPTWList() });
    const unsent = this.offline
      .unsentEPTW()
      // The server may have one whose answer got lost.
      .filter(({ permit_no }) => !rows.some((row) => row.permit_no === permit_no));
    // A copy may lack a permit that was just saved. The return of a network that is gone reloads anyway.
    const old = (!answer || answer.isCopy) && this.connection.isConnectionAvailable();
    return { rows: [...unsent, ...rows], pages: answer?.pages ?? 1, old };
  }

  protected readonly search = async (searchText: string): Promise<Permit[]> => {
    if (searchText.length < 4 || !this.connection.isConnectionAvailable()) return [];
    return this.own(await this.api.getEPTWListDetails(permitsOfPlant(this.user, { searchText })));
  };

  protected readonly matches = (permit: Permit, text: string) => {
    const fields = Object.entries(permit).filter(([name]) => !unsearched.test(name));
    return anyFieldHolds(
      [statusText(permit), typeOf(permit).name, ...fields.map(([, value]) => value)],
      text,
    );
  };

  protected readonly key = ({ id, permit_no }: Permit) => id ?? permit_no;

  protected editRole(permit: Permit) {
    return editRole(permit, this.user.userId, this.part.isCustodian());
  }

  protected open({ id }: Permit): void {
    if (id) void this.navigation.open('/view-general-eptw', { eptwID: id });
    else this.overlays.toastMsg('Data is not synced yet.');
  }

  /** Who raises permits sees their own ones, also those that a custodian has put under another name. */
  private own(answer: Pick<PermitPage, 'data' | 'oldData'>): Permit[] {
    const permits = rowsOf(answer);
    if (!this.part.isInitiator()) return permits;
    const isOwn = (permit?: Permit) => sameId(permit?.initiator_id, this.user.userId);
    return permits.filter((permit, place) => isOwn(permit) || isOwn(answer.oldData?.[place]));
  }
}
