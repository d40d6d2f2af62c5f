import {
  ChangeDetectorRef,
  Component,
  computed,
  inject,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';

import { SCANNER } from '../../../components/barcode-reader/stray-scans';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { LineSearch } from '../../../components/lists/line-search';
import { LoadAgain } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { SETTING } from '../../../models/settings';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { TemplateInventoryLine } from '../inventario';
import { Pager } from './pager';
import { Pages } from './pages';
import { linesOfCode, matchesTemplateFilter } from './template-lines';
import { TemplateRow } from './template-row';
import { TemplateWork } from './template-work';
import { codeNotFound } from './words';

/** Lines on a page, unless the back office says otherwise. */
const PAGE = 50;

/** Counts an inventory down its list: the amounts are typed into the rows. */
@Component({
  selector: 'app-inventory-validation-by-template',
  imports: [
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    LineSearch,
    LoadAgain,
    PageHeader,
    Pager,
    TemplateRow,
    TextPipe,
  ],
  providers: [TemplateWork],
  templateUrl: './inventory-validation-by-template.page.html',
  styleUrl: './inventory-validation-by-template.page.scss',
})
export default class InventoryValidationByTemplatePage implements HoldsWork {
  private readonly changes = inject(ChangeDetectorRef);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  protected readonly work = inject(TemplateWork);

  protected readonly term = signal('');
  /** The articles of the last code, where it has several. */
  protected readonly scanned = signal<readonly TemplateInventoryLine[]>([]);
  private readonly found = computed(() => {
    if (this.scanned().length) return this.scanned();
    return this.work.lines().filter((line) => matchesTemplateFilter(line, this.term()));
  });
  protected readonly isUnfound = computed(() => !this.found().length);
  protected readonly pages = new Pages(
    computed(() => (this.isUnfound() ? this.work.lines() : this.found())),
    inject(SettingsService).value(SETTING.QTY_ARTICLES_SHOW_INVENTORIES_BY_TEMPLATE) || PAGE,
  );
  /** The article that somebody went to last. */
  protected readonly current = signal('');

  /** When a code has led to its field. */
  private readAt = -Infinity;

  private readonly content = viewChild(IonContent);
  private readonly rows = viewChildren(TemplateRow);

  async ionViewWillEnter(): Promise<void> {
    try {
      if (await this.work.begin()) this.goOnWithKept();
      else await this.leave();
    } catch (failure) {
      if (this.work.isLeft) return; // nobody waits for it
      if (!isOutage(failure)) await this.leave(); // only what wasn't answered is worth asking again
      throw failure;
    }
  }

  ionViewWillLeave(): void {
    void this.work.leave();
  }

  protected search(term: string): void {
    this.scanned.set([]);
    this.term.set(term);
  }

  protected checkBarCode(code: string): void {
    const found = linesOfCode(this.work.lines(), code);
    this.term.set('');
    this.scanned.set(found.length > 1 ? found : []);
    if (found[0]) {
      this.goTo(found[0], 'units');
      this.readAt = performance.now();
      return;
    }
    this.current.set('');
    (document.activeElement as HTMLElement | null)?.blur(); // what is typed next is no count of the article before
    this.helper.playBeep();
    this.helper.displayToast(codeNotFound(code), { color: 'primary' });
  }

  /** The second tap of wet hands comes while it scrolls: it would pass over a page that nobody has counted. */
  protected readonly turn = oneAtATime(async (pages: 1 | -1) => {
    this.pages.turn(pages);
    await this.content()?.scrollToTop(350);
  });

  /** Somebody counts down the shelf: the next field comes with the key that ends a number. */
  protected goOn(event: Event): void {
    event.preventDefault(); // or the barcode reader hears an Enter without a code
    if (event.timeStamp - this.readAt < SCANNER) return; // some scanners end a code with two of them
    const field = event.target as HTMLInputElement;
    const fields = [...(field.closest('ul')?.querySelectorAll('input') ?? [])];
    const next = fields[fields.indexOf(field) + 1];
    next?.focus();
    next?.select();
    if (next) return;
    const line = this.pages.all()[this.pages.last()];
    if (line) this.goTo(line, 'first');
    else field.blur();
  }

  readonly saveAndLeave = oneAtATime(async () => {
    if (await this.work.save()) await this.leave();
  });

  hasWork(): boolean {
    return this.work.hasWork();
  }

  isBeingSent(): boolean {
    return this.work.isBeingSent();
  }

  /** The next day somebody goes on where they stopped, which may be many pages on. */
  private goOnWithKept(): void {
    const lines = this.work.lines();
    const last = lines.filter(({ cod }) => this.work.counts()?.lines()[cod]).at(-1);
    if (last) this.goTo(lines[lines.indexOf(last) + 1] ?? last, 'first');
  }

  private goTo(line: TemplateInventoryLine, field: 'first' | 'units'): void {
    this.pages.turnTo(this.pages.all().indexOf(line));
    this.changes.detectChanges(); // now: the scanner may have the next code ready
    this.rows()
      .find((row) => row.line().cod === line.cod)
      ?.focus(field);
  }

  private async leave(): Promise<void> {
    if (!this.work.isLeft) await this.nav.navigateBack('/inventories/templates');
  }
}
