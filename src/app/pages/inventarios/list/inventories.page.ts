import { Component } from '@angular/core';

import { PageHeader } from '../../../components/page-header';
import { TextPipe } from '../../../components/text.pipe';

@Component({
  selector: 'app-inventories',
  imports: [PageHeader, TextPipe],
  template: `<app-page-header [title]="'INVENTORIES' | text" />`,
})
export default class InventoriesPage {}
