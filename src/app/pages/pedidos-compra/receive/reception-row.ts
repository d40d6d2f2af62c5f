/*
 * Prepares what one line of a reception shows: its sign with icon and text, its name, its
 * temperature and what was ordered. All of it is computed from the line and a few inputs, so a
 * line altered in place would leave the old values standing. The row changes nothing itself and
 * passes wishes to edit, equalise or remove on to its parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { Icon } from '../../../components/icon';
import { DayPipe } from '../../../components/pipes/day.pipe';
import { PreciseNumberFormatPipe } from '../../../components/pipes/precise-number-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { isGiven } from '../../../domain/rounding';
import { Texts } from '../../../services/texts';
import { nameOf } from '../lines/order-line';
import { LineaRecepcion } from './reception-line';
import { signOf } from './rules/line-sign';

/**
 * Keyed by the name of the sign that signOf gives.
 */
const ICONS = {
  done: 'check-circle',
  doubtful: 'warning',
  incomplete: 'error',
  open: 'circle',
  gone: 'cancel-circle',
};

/** A line of the order with what came of it. It is drawn again only when its record is replaced. */
@Component({
  selector: 'li[appReceptionRow]',
  imports: [DayPipe, Icon, PreciseNumberFormatPipe, TextPipe],
  templateUrl: './reception-row.html',
  styleUrls: ['../../../components/lists/line-row.scss', './reception-row.scss'],
})
export class ReceptionRow {
  private readonly texts = inject(Texts);

  readonly line = input.required<LineaRecepcion>();
  readonly isOriginCentral = input(false);
  readonly isCodeShown = input(false);
  readonly canBeEqualised = input(false);
  /** The sign of the currency, where costs are shown. */
  readonly currency = input<string>();
  readonly edit = output();
  readonly equalise = output();
  readonly remove = output();

  /**
   * A template reaches only members of its class, hence this copy of the function.
   */
  protected readonly isGiven = isGiven;
  protected readonly sign = computed(() => signOf(this.line()));
  /**
   * The first text is the sign, the rest is what the line lacks: "Incomplete" with two lacking
   * details reads "Incomplete: batch, temperature".
   */
  protected readonly signText = computed(() => {
    const { text, lacks = [] } = this.sign();
    const [sign, ...lacking] = [text, ...lacks].map((key) => this.texts.get(key));
    return lacking.length ? `${sign}: ${lacking.join(', ')}` : sign;
  });
  /**
   * Turns -18.5 into "-18,5". A missing temperature becomes the word "undefined", so this means
   * something only where one is given.
   */
  protected readonly temperature = computed(() => String(this.line().temperatura).replace('.', ','));
  protected readonly icon = computed(() => ICONS[this.sign().name]);
  protected readonly name = computed(() => nameOf(this.line()));
  protected readonly ordered = computed(() => {
    const { isNewLine, desc_unidades_cajas_pedidas, desc_unidades_cajas_pedidas_central } = this.line();
    if (isNewLine) return undefined;
    return this.isOriginCentral() ? desc_unidades_cajas_pedidas_central : desc_unidades_cajas_pedidas;
  });
}
