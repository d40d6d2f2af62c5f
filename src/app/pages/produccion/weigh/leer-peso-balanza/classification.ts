import { inject, Injectable } from '@angular/core';

import { articleCode } from '../../../../domain/articles/article-name';
import { formatWeight, KG } from '../../../../domain/formats';
import { isGiven } from '../../../../domain/rounding';
import { Articulo } from '../../../../models/articulo';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { Overlays } from '../../../../services/screen/overlays';
import { SettingsService } from '../../../../services/settings.service';
import { Precinto, SetPrecintoComponent } from '../../seals/set-precinto/set-precinto.component';

/** Sealed pieces get a class by their weight: selected, when it lies between the two limits of the article. */
@Injectable({ providedIn: 'root' })
export class Classification {
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);

  /** Shows the class of a piece and asks for its seal; nothing when it gets none. */
  async readSeal(
    peso: number,
    article: Partial<Articulo>,
    produccion: Produccion,
  ): Promise<Precinto | undefined> {
    const { peso_minimo_seleccion: peso_minimo, peso_maximo_seleccion: peso_maximo } = article;
    const cribaje = this.validarPesoCribaje(peso, article);
    return this.overlays.open(SetPrecintoComponent, {
      peso,
      peso_minimo,
      peso_maximo,
      produccion,
      ...cribaje,
    });
  }

  private validarPesoCribaje(peso: number, article: Partial<Articulo>) {
    const [text, color] = isSelected(peso, article)
      ? [SETTING.TEXTO_PRECINTO_SELECCION, SETTING.COLOR_PRECINTO_SELECCION]
      : [SETTING.TEXTO_PRECINTO_NO_SELECCION, SETTING.COLOR_PRECINTO_NO_SELECCION];
    return { texto_cribaje: this.settings.value(text), color_texto_cribaje: this.settings.value(color) };
  }
}

/** Why the pieces of an article can't be classified; "" when they can. */
export function classificationError(article: Partial<Articulo> | null): string {
  if (!article) return 'El artículo no está definido';
  const { peso_minimo_seleccion: minimum, peso_maximo_seleccion: maximum } = article;
  if (!isGiven(minimum) || !isGiven(maximum)) {
    const shown = isGiven(maximum) ? formatWeight(maximum) : `- ${KG}`;
    return `No está indicado el peso mínimo o máximo de la pieza de selección (${shown})`;
  }
  if (Number(minimum) !== Number(maximum)) return '';
  const name = `${article.desc_front || article.desc_corta} (${articleCode(article)})`;
  const limit = formatWeight(minimum);
  return `No puede tener definido el peso mínimo y máximo con el mismo valor ${limit} del artículo ${name} `;
}

/** A piece that weighs as much as a limit is not selected. */
export const isSelected = (
  weight: number,
  { peso_minimo_seleccion, peso_maximo_seleccion }: Partial<Articulo>,
): boolean => weight > Number(peso_minimo_seleccion) && weight < Number(peso_maximo_seleccion);
