/*
 * Asks for a code if the settings hold one, then lets an article be found and opens the reprint
 * dialog for it. enter() runs whenever the page is entered or the finder's visual mode changes,
 * and decides through isOpen whether the finder is open. Read codes and chosen articles both end
 * in the same handler, which checks the labels before it opens the dialog.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';

import { ArticleFinder } from '../../../components/article-finder/article-finder';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { knowsCode } from '../../../modal/password/knows-code';
import { SETTING } from '../../../models/settings';
import { chosenArticle } from '../../../services/articles/chosen-article';
import { LabelDefinitionsService } from '../../../services/articles/label-definitions.service';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { LabelPrintingPage } from './label-printing.page';
import { ATRIBUTOS, checkLabels } from './reprint';

/** Prints labels of a production anew: a code of it is read, its lot typed, or its article chosen and then its lot. */
@Component({
  selector: 'app-relabelling',
  imports: [ArticleFinder],
  template: `
    <app-article-finder
      title="RELABELLING"
      [isOpen]="isOpen()"
      [visual]="visual"
      (visualChange)="enter()"
      (barcode)="article.read($event)"
      (articleSelect)="article.choose($event)"
    />
  `,
})
export default class RelabellingPage {
  private readonly definitions = inject(LabelDefinitionsService);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  /**
   * Only the text "false" turns this off; without the parameter it is on.
   */
  protected readonly visual = inject(ActivatedRoute).snapshot.paramMap.get('visual') !== 'false';
  protected readonly isOpen = signal(false);

  ionViewDidEnter(): void {
    void this.enter();
  }

  /** Who doesn't know the code goes back to the menu. */
  protected readonly enter = oneAtATime(async () => {
    const password = this.settings.value(SETTING.PASSWORD_RELABEL_PROD);
    // Both an empty setting and "0" mean that no code is asked for.
    const isGuarded = !!password && password !== '0';
    // Set before the question, so that a finder left open by an earlier visit is shut while the
    // code is being asked for.
    this.isOpen.set(!isGuarded);
    if (!isGuarded) return;
    if (await knowsCode(this.overlays, 'RELABELLING', password)) this.isOpen.set(true);
    else await this.nav.navigateRoot('/menu');
  });

  protected readonly article = chosenArticle(async (article) => {
    // Throws when there is nothing to print, so the dialog gets at least one label, as it
    // requires.
    const labels = checkLabels(article, this.definitions.printedLabels(article));
    const isPrinted = await this.overlays.open(LabelPrintingPage, { article, labels });
    // Without the dialog's true, for instance when it was dismissed, nothing is announced.
    if (isPrinted) this.helper.displayToast('PRINTING_LABELS', { color: 'secondary', duration: 4000 });
  }, ATRIBUTOS);
}
