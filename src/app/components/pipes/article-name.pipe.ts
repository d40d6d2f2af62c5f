import { inject, Pipe, PipeTransform } from '@angular/core';

import { articleName } from '../../domain/articles/article-name';
import { SETTING } from '../../models/settings';
import { SettingsService } from '../../services/settings.service';

/** An article or ingredient as the restaurant chose to name it: `{{ line | articleName: line.art_asociado }}`. */
@Pipe({ name: 'articleName' })
export class ArticleNamePipe implements PipeTransform {
  private readonly settings = inject(SettingsService);

  transform(article: { desc_corta?: string; desc_front?: string } | undefined, code: string): string {
    return articleName(article ?? {}, code, this.settings.value(SETTING.DESCRIPCION_ARTICULOS));
  }
}
