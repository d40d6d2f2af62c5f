/*
 * Lets an article be chosen and opens MermasInputPage for it, with the waste types of the current
 * company. The dialog answers with words for what was recorded, or with nothing when it is left
 * without recording. Only the words lead to a toast, and the page itself sends nothing to the
 * server.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { ArticleFinder } from '../../../components/article-finder/article-finder';
import { ArticleSelectionNewComponent } from '../../../components/article-selection-new/article-selection-new.component';
import { BarcodeReaderComponent } from '../../../components/barcode-reader/barcode-reader.component';
import { PageHeader } from '../../../components/frame/page-header';
import { WorkPlace } from '../../../components/frame/work-place';
import { TextPipe } from '../../../components/text.pipe';
import { listOf } from '../../../domain/list';
import { TipoMerma } from '../../../models/centro';
import { SETTING } from '../../../models/settings';
import { chosenArticle } from '../../../services/articles/chosen-article';
import { Duty } from '../../../services/centre/duty';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { MermasInputPage } from './mermas-input.page';

/** Records what was thrown away, one article after the other. */
@Component({
  selector: 'app-mermas',
  imports: [
    ArticleFinder,
    ArticleSelectionNewComponent,
    BarcodeReaderComponent,
    IonContent,
    PageHeader,
    TextPipe,
    WorkPlace,
  ],
  templateUrl: './mermas.page.html',
  styleUrl: './mermas.page.scss',
})
export default class MermasPage {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly duty = inject(Duty);

  /**
   * Read once, when the page is created: a later change of the setting or of the company is not
   * seen by this instance. Settings and duty have to be declared above, because fields are
   * initialised in order. The companies are compared strictly, so the number 1 would not match
   * "1". If one type is left, the dialog chooses it by itself.
   */
  protected readonly wasteTypes = listOf<TipoMerma>(this.settings.value(SETTING.WASTE_TYPES)).filter(
    ({ empresa }) => empresa === this.duty.empresa_default,
  );
  protected readonly tipo_pantalla_mermas_familias = this.settings.value(SETTING.MERMAS_SCREEN_TYPE_FAMILIES);

  /**
   * The next step waits for the dialog to close, so the toast can't appear while it is still open.
   * Its second line is the text with which the dialog closed.
   */
  protected readonly article = chosenArticle(async (article) => {
    const recorded = await this.overlays.open(MermasInputPage, { article, wasteTypes: this.wasteTypes });
    if (recorded) this.helper.displayToast(`${this.texts.get('WASTE_RECORDED')}\n${recorded}`, DONE);
  });
}
