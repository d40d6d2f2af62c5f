import { afterNextRender, Component, ElementRef, inject, Injector, viewChildren } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { NearEnd } from '../../../../components/lists/near-end';
import { TextPipe } from '../../../../components/text.pipe';
import { oneAtATime } from '../../../../domain/one-at-a-time';
import { newest } from '../../../../services/newest';
import { KeyboardService } from '../../../../services/screen/keyboard.service';
import { Overlays } from '../../../../services/screen/overlays';
import { AddedArticle, AskedArticles } from '../articles/asked-articles';
import { AskedRows } from '../articles/asked-rows';
import { isTypedElsewhere, takeOver } from '../articles/take-over';
import { PurchaseOrderInfoModal } from '../line-editor/purchase-order-info.modal';
import { NewOrderWork } from '../order/new-order-work';
import { CartComponent } from './cart.component';
import { ListedLines } from './listed-lines';
import { NewLineRow } from './new-line-row';

/** The lines of a new order, each with its editor; below them what was asked for, and beside them what is ordered. */
@Component({
  selector: 'app-new-order-lines',
  imports: [AskedRows, CartComponent, NearEnd, NewLineRow, TextPipe],
  templateUrl: './new-order-lines.html',
  styleUrl: './new-order-lines.scss',
})
export class NewOrderLines {
  protected readonly articles = inject(AskedArticles);
  private readonly injector = inject(Injector);
  private readonly keyboard = inject(KeyboardService);
  protected readonly listed = inject(ListedLines);
  private readonly overlays = inject(Overlays);
  protected readonly work = inject(NewOrderWork);

  private readonly rows = viewChildren<NewLineRow, ElementRef<HTMLElement>>(NewLineRow, { read: ElementRef });

  private readonly begin = newest();

  constructor() {
    this.articles.added.pipe(takeUntilDestroyed()).subscribe((added) => this.show(added));
  }

  /**
   * With the cursor in its quantity, unless somebody is busy elsewhere by then. Of several that come at once the last one
   * has it: that is in people's hands.
   */
  private show({ id, typed }: AddedArticle): void {
    if (this.work.isOver || this.overlays.depth() || isTypedElsewhere()) return;
    this.listed.showAllTo(id);
    const isNewest = this.begin();
    afterNextRender(
      () => {
        const quantity = this.rows()[id]?.nativeElement.querySelector('input');
        if (quantity && isNewest()) takeOver(quantity, typed, this.keyboard);
      },
      { injector: this.injector },
    );
  }

  protected leaveField({ target, relatedTarget }: FocusEvent): void {
    const row = (target as Element).closest('li');
    if (!row?.contains(relatedTarget as Node | null)) this.listed.countCart();
  }

  protected readonly addArticleInfo = oneAtATime(async (id: number) => {
    const line = this.work.order()?.lines[id];
    if (!line) return;
    const changed = await this.overlays.open(PurchaseOrderInfoModal, { line, work: this.work });
    if (changed) this.work.change(id, changed);
    this.work.nameCodes(); // some may have been given to the article
  });
}
