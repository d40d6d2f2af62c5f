/*
 * Takes a barcode or a tapped row to where its line is counted: pieces at once through
 * PieceCounts, other lines in InventoryInfoModal, and sealed pieces chosen by hand in
 * InventorySealsModal. A code waits its turn, is read, and is looked up by meaningOf among the
 * lines of the inventory; where several match, a picker decides. Both ways meet in addArticleInfo,
 * where the presence of BarcodeData tells a reading from a tap. Counting says whether to count
 * offline and on which shelf.
 */
import { inject, Injectable } from '@angular/core';

import { BarcodeData, readBarcode } from '../../../domain/barcodes/barcode';
import { inTurn } from '../../../domain/in-turn';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { PickerPopover } from '../../../modal/picker/picker.popover';
import { Words } from '../../../models/texts';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { untilFree } from '../../../services/screen/until-free';
import { Texts } from '../../../services/texts';
import { Counting } from '../counting/counting';
import { boxSize, NOTHING_ADDED } from '../counts/amounts';
import { CountedInventory } from '../counts/counted-inventory';
import { Inventario, ValidacionInventario } from '../inventario';
import { InventariosService } from '../inventarios.service';
import { InventoryInfoModal } from '../line-count/inventory-info.modal';
import { InventorySealsModal } from '../seals/inventory-seals.modal';
import { PieceCounts } from './piece-counts';
import { amountsOf, meaningOf } from './resolve';

/** From a code that was read, or a row that was tapped, to its count. */
@Injectable()
export class LineOpener {
  private readonly counted = inject(CountedInventory);
  private readonly counting = inject(Counting);
  private readonly helper = inject(HelperService);
  private readonly inventarios = inject(InventariosService);
  private readonly overlays = inject(Overlays);
  private readonly texts = inject(Texts);

  /**
   * PieceCounts calls inject() in its own fields, so it has to be created while this class is
   * constructed; within a later method there would be no injection context.
   */
  private readonly pieces = new PieceCounts();
  private readonly inTurn = inTurn();
  private readonly untilFree = untilFree();
  /** Counts of a line that are open; for a moment the one that goes and the one that comes. */
  private editors = 0;

  /** Codes are taken in the order in which they were read; none waits until the one before it is counted. */
  async checkBarCode(code: string): Promise<void> {
    await this.inTurn(async () => {
      if (!(await this.untilFree())) return; // the page has been left
      // An open count of a line gets a message of its own; whatever else doesn't give way gets the
      // general one.
      if (!(await this.overlays.giveWay()))
        return this.refuse(this.editors ? 'E:LINE_EDITOR_OPEN' : 'E:FINISH_FIRST');
      const data = this.read(code);
      // Lines and barcodes are fetched only now, after the waiting, so a code is looked up in what
      // is loaded when its turn comes.
      const { lines, notice } = meaningOf(data, this.counted.lines(), this.counting.codigosEan());
      if (lines.length) void this.countRead(data, lines, notice);
      else this.refuse(notice || `${this.texts.get('E:ARTICLE_UNAVAILABLE_IN_INVENTORY')} (${code})`);
    });
  }

  /** For a row that was tapped. */
  readonly findArticle = oneAtATime((line: ValidacionInventario) => this.addArticleInfo(line));

  /**
   * A code that can't be read beeps here, and the failure goes on to the caller: nothing is looked
   * up or counted.
   */
  private read(code: string): BarcodeData {
    try {
      return readBarcode(code);
    } catch (failure) {
      this.helper.playBeep();
      throw failure;
    }
  }

  private async countRead(
    data: BarcodeData,
    lines: readonly ValidacionInventario[],
    notice?: string,
  ): Promise<void> {
    // The caller passes at least one line, so the picker is needed only from two on.
    const line = lines.length > 1 ? await this.selectArticle(lines) : lines[0];
    if (!line) return;
    // Comes after the choice, so whoever closes the picker without choosing isn't told anything
    // about an article.
    if (notice) this.helper.displayToast(notice, { color: 'warning', closable: true });
    await this.addArticleInfo(line, data);
  }

  private async selectArticle(
    lines: readonly ValidacionInventario[],
  ): Promise<ValidacionInventario | undefined> {
    const title = `${this.texts.get('SELECT')} ${this.texts.get('ARTICLE')}`;
    const chosen = await this.overlays.open(PickerPopover, { articles: lines, title });
    return lines.find((line) => line === chosen);
  }

  /** Without a code, somebody has chosen the line by hand. */
  private async addArticleInfo(line: ValidacionInventario, data?: BarcodeData): Promise<void> {
    const inventory = this.counted.inventory();
    if (!inventory) return;
    const isByPiece = line.inventariar_unitariamente === 'S';
    // Stands before the lot check, so a sealed piece chosen by hand gets to its seals even where
    // lots are controlled. With a code it is counted below like other pieces.
    if (!data && isByPiece && isSealed(line)) return this.readSeals(line, inventory);

    const { peso, lote, cantidad } = data ? amountsOf(data, line) : { peso: 0, lote: '', cantidad: 0 };
    // Lots matter only where both the line and its inventory ask for them. A tap brings no GS1-128
    // label, so such a line is refused by hand as well.
    const controlar_lotes = line.controlar_lotes === 'S' && inventory.controlar_trazabilidad === 'S';
    if (controlar_lotes && !data?.gs1128) return this.refuse('E:CONTROLAR_LOTES_ACTIVADO_NO_GS1128');
    if (data && isByPiece) {
      // A label that names only a weight has cantidad 0 but is still one piece: 1.25 kg adds 1
      // unit and 1.25. The code of a package of 6 adds 6 units.
      const added = { ...NOTHING_ADDED, unidades: Math.max(1, cantidad), peso };
      const count = { line, added, shelf: this.shelf, label: { lote, controlar_lotes } };
      return this.pieces.count(count, this.counting.offline());
    }

    // Whole boxes have a field of their own.
    const isPackage = !data?.gs1128 && cantidad > 1 && cantidad !== boxSize(line);
    this.editors++;
    try {
      await this.overlays.open(InventoryInfoModal, {
        line,
        inventory,
        offline: this.counting.offline(),
        codigo_estanteria: this.shelf,
        unidsInPackage: isPackage ? cantidad : 1,
        cantidad_leida: isPackage ? 0 : cantidad,
        peso,
        lote_barcode: lote,
        controlar_lotes,
      });
    } finally {
      // Also after a failure: a number that stayed above 0 would make later refusals speak of an
      // open count.
      this.editors--;
    }
  }

  private async readSeals(article: ValidacionInventario, inventory: Inventario): Promise<void> {
    // Kept from before the seals are opened, so the step afterwards follows the same mode as the
    // modal.
    const offline = this.counting.offline();
    await this.overlays.open(InventorySealsModal, {
      article,
      inventory,
      offline,
      shelf: this.counting.shelf,
    });
    if (offline) return;
    // The server has counted them. Without an answer the row shows them later.
    const line = await this.inventarios.linea(article, this.shelf).catch(() => undefined);
    if (line) this.counted.renew([line], this.shelf);
  }

  private get shelf() {
    // 0 stands for the whole inventory, when no shelf was chosen.
    return this.counting.shelf?.codigo ?? 0;
  }

  private refuse(words: Words): void {
    this.helper.playBeep();
    this.helper.displayToast(words);
  }
}

const isSealed = ({ lleva_precinto, produccion_es_producto_seleccion }: ValidacionInventario) =>
  lleva_precinto === 'S' || produccion_es_producto_seleccion === 'S';
