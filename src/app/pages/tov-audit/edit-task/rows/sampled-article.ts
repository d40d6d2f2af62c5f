/*
 * Shows which article a sample is of, and lets people choose it when pedir_articulo_muestreo is
 * 'S'. Otherwise the article already on the record is just named. Choosing looks the article up
 * among those the record offers and passes it to TaskForm, which may first ask for a name. For the
 * code '-1' a button shows that free description, and a tap chooses the same article again so that
 * the description can be changed.
 */
import { Component, computed, inject, input } from '@angular/core';

import { SelectField } from '../../../../components/fields/select-field';
import { Icon } from '../../../../components/icon';
import { TextPipe } from '../../../../components/text.pipe';
import { Registro } from '../../../../models/registro';
import { TaskForm } from '../task-form';

/** Which article the sample is of: chosen here, or by another record of its group. */
@Component({
  selector: 'app-sampled-article',
  imports: [Icon, SelectField, TextPipe],
  template: `
    @if (registro().pedir_articulo_muestreo === 'S') {
      <app-select-field
        [name]="'ARTICLE_MUESTREO' | text"
        [placeholder]="'SELECT_MUESTREO_ARTICLE' | text"
        [options]="options()"
        [value]="chosen()"
        (valueChange)="choose($event)"
      />
    } @else if (registro().articulo_seleccionado; as article) {
      <p>
        {{ 'ARTICLE_MUESTREO' | text }}: <strong>{{ article.desc_corta }}</strong>
      </p>
    }
    @if (chosen() === '-1') {
      <button type="button" [disabled]="registro().pedir_articulo_muestreo !== 'S'" (click)="choose('-1')">
        {{ 'ARTICLE_NAME' | text }}: <strong>{{ registro().campo_descripcion_libre }}</strong>
        <app-icon name="edit" />
      </button>
    }
  `,
  styles: `
    p {
      margin: 0;
      padding-block: 4px;
      overflow-wrap: anywhere;
    }
    button {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 4px 8px;
      inline-size: 100%;
      min-block-size: var(--touch);
      padding: 4px 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
      overflow-wrap: anywhere;
    }
    app-icon {
      margin-inline-start: auto;
      color: var(--ion-color-primary);
    }
    :disabled app-icon {
      display: none;
    }
  `,
})
export class SampledArticle {
  private readonly form = inject(TaskForm);

  readonly registro = input.required<Registro>();

  /**
   * Ids become strings to match chosen and choose. A record that offers no articles gives an empty
   * list.
   */
  protected readonly options = computed(() =>
    (this.registro().articulos_muestreo ?? []).map(({ idArticulo, desc_corta }) => ({
      value: String(idArticulo),
      text: desc_corta,
    })),
  );
  /**
   * The article itself goes before the bare id: with article 7 and idArticulo_muestreo 3 the
   * result is "7". With neither it is an empty string. Since ?? passes over just null and
   * undefined, an id of 0 stays "0".
   */
  protected readonly chosen = computed(() => {
    const { articulo_seleccionado, idArticulo_muestreo } = this.registro();
    return String(articulo_seleccionado?.idArticulo ?? idArticulo_muestreo ?? '');
  });

  protected choose(id: string | undefined): void {
    // The '-1' button comes through here too, so it works just when the record offers an article
    // with that id.
    const article = this.registro().articulos_muestreo?.find(({ idArticulo }) => String(idArticulo) === id);
    // Not awaited: the form may be waiting for a name in a dialog, and nothing here depends on the
    // end of it.
    if (article) void this.form.saveArticleSelected(this.registro(), article);
  }
}
