import { Component } from '@angular/core';

import { PageHeader } from '../../../components/page-header';
import { TextPipe } from '../../../components/text.pipe';

@Component({
  selector: 'app-inventory-validation-by-template',
  imports: [PageHeader, TextPipe],
  template: `<app-page-header [title]="'INVENTORY' | text" />`,
})
export default class InventoryValidationByTemplatePage {}
