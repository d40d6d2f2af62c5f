import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** Picks the article to produce from tiles. */
@Component({
  selector: 'app-article-production-selection-visual',
  imports: [IonContent],
  template: `<ion-content />`,
})
export default class ArticleProductionSelectionVisualPage {}
