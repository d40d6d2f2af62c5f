import { Component, inject } from '@angular/core';

import { ArticleFinder } from '../../../components/article-finder/article-finder';
import { articleCode } from '../../../domain/articles/article-name';
import { formatWeight } from '../../../domain/formats';
import { isLive, keyOf } from '../../../domain/production';
import { numberOrZero } from '../../../domain/rounding';
import { quoted } from '../../../domain/server/path';
import { ArticuloEtiquetado } from '../../../models/articulo';
import { chosenArticle } from '../../../services/articles/chosen-article';
import { SendOnce } from '../../../services/kept/send-once';
import { DONE, HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { Texts } from '../../../services/texts';
import { ProduccionService } from '../produccion.service';
import { SetLotWeightPage } from './set-lot-weight.page';

/** Annuls a printed label: its code is read, its lot typed, or its article chosen and then its lot and weight typed. */
@Component({
  selector: 'app-cancel-production',
  imports: [ArticleFinder],
  template: `
    <app-article-finder
      title="CANCEL_PRODUCTION"
      (barcode)="article.read($event)"
      (articleSelect)="article.choose($event)"
    />
  `,
})
export default class CancelProductionPage {
  private readonly helper = inject(HelperService);
  private readonly overlays = inject(Overlays);
  private readonly producciones = inject(ProduccionService);
  private readonly sendOnce = inject(SendOnce);
  private readonly texts = inject(Texts);

  /** Labels that have been annulled here. */
  private readonly annulled = new Set<string>();

  protected readonly article = chosenArticle(async (article, isRead) => {
    const label = { ...article };
    const isNamed = await (label.lote ? this.isMeant(label, isRead) : this.setLotWeight(label));
    if (isNamed) await this.cancelProduction(label);
  });

  /**
   * A label that is read lies in the hand; one of a lot that was typed does not. The same code is easily read twice, and
   * the second time would annul the next label that says the same.
   */
  private async isMeant(label: ArticuloEtiquetado, isRead: boolean): Promise<boolean> {
    const isAgain = this.annulled.has(nameOf(label));
    if (isRead && !isAgain) return true;
    const message = isAgain ? 'ASK_CANCEL_LABEL_AGAIN' : 'ASK_CANCEL_LABEL';
    return this.overlays.confirm({ message, no: 'NO', loses: shown(label) });
  }

  /** Writes what is typed into the label. */
  private async setLotWeight(articulo: ArticuloEtiquetado): Promise<boolean> {
    return !!(await this.overlays.open(SetLotWeightPage, { articulo }));
  }

  private async cancelProduction(label: ArticuloEtiquetado): Promise<void> {
    const { lote = '', peso } = label;
    const name = nameOf(label);
    const isAnnulled = await this.sendOnce.send<true, string[] | undefined>({
      kind: 'annul-label',
      isLocal: true,
      name,
      mark: () => this.labelsLike(label),
      send: async () => {
        await this.overlays.loading('', () =>
          this.producciones.anularEtiqueta(articleCode(label), lote, numberOrZero(peso)),
        );
        return true;
      },
      settle: async (before) => {
        const left = before && (await this.labelsLike(label));
        if (left) return before.some((one) => !left.includes(one)) ? { reply: true } : 'nothing';
        const isAgain = await this.overlays.confirm({
          message: 'E:LABEL_PERHAPS_CANCELLED',
          yes: 'CANCEL_LABEL_AGAIN',
          no: 'CLOSE',
          loses: shown(label),
        });
        return isAgain ? 'undone' : 'stop';
      },
    });
    if (!isAnnulled) return;
    this.annulled.add(name);
    const message = `${this.texts.get('LABEL_CANCELLED')}\n${shown(label)}`;
    this.helper.displayToast(message, { ...DONE, duration: 3000 });
  }

  /** The labels that say the same and still count; nothing when their production isn't found by the lot. */
  private async labelsLike(label: ArticuloEtiquetado): Promise<string[] | undefined> {
    const kilograms = numberOrZero(label.peso);
    const where = `articulo = ${quoted(articleCode(label))} and lote = ${quoted(label.lote ?? '')}`;
    const productions = await this.overlays.loading('', () =>
      this.producciones.lista({ where, detalles: true }),
    );
    if (!productions.length) return undefined;
    return productions.flatMap((production) =>
      (production.detalles ?? [])
        .filter((one) => isLive(one) && (!kilograms || Math.abs(Number(one.peso) - kilograms) < 0.001))
        .map(({ num_det }) => `${keyOf(production)}/${num_det}`),
    );
  }
}

/** What people know a label by. */
const shown = ({ desc_corta, lote, peso }: ArticuloEtiquetado): string =>
  [desc_corta, lote, numberOrZero(peso) && formatWeight(peso)].filter(Boolean).join(' · ');

const nameOf = (label: ArticuloEtiquetado): string =>
  JSON.stringify([articleCode(label), label.lote, numberOrZero(label.peso)]);
