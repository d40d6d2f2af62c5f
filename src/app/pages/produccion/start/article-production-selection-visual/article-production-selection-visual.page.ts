import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { ArticleSelectionComponent } from '../../../../components/article-selection/article-selection.component';
import { Articulo, Grupo } from '../../../../models/articulo';
import { CurrentUser } from '../../../../services/centre/current-user';
import { kindOf, searchAddress } from '../article-selections';
import { StartSequence } from '../start-sequence';

/** Scales that print don't come into it: what is picked here as F is labelled by the piece. */
const WITHOUT_SCALE = ['N', 'Z', 'F'];

/** The article to produce is picked from tiles. */
@Component({
  selector: 'app-article-production-selection-visual',
  imports: [ArticleSelectionComponent, IonContent],
  templateUrl: './article-production-selection-visual.page.html',
  styleUrl: './article-production-selection-visual.page.scss',
})
export default class ArticleProductionSelectionVisualPage {
  private readonly nav = inject(NavController);
  private readonly sequence = inject(StartSequence);
  private readonly permitirBuscarLupa = inject(CurrentUser).permitirBuscarLupa;

  protected readonly only = kindOf(inject(ActivatedRoute).snapshot.data).flag ?? 'only_production_products';
  /** The group in sight, which the frame's title names. */
  readonly groupSelect = signal<Grupo | undefined>(undefined);

  /** Without any tile there is still the search. */
  protected async articleSelect(article: Articulo | false): Promise<void> {
    if (article) await this.sequence.start(article, WITHOUT_SCALE);
    else if (this.permitirBuscarLupa()) await this.nav.navigateForward(searchAddress(this.only));
  }
}
