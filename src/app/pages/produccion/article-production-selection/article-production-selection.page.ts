import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** Picks the article to produce by searching. */
@Component({
  selector: 'app-article-production-selection',
  imports: [IonContent],
  template: `<ion-content />`,
})
export default class ArticleProductionSelectionPage {}
