/*
 * Shows the productions handed in by the parent and loads nothing itself. The template asks for
 * the name and icon of each state, which come from a fixed table with a fallback for the rest.
 */
import { Component, input } from '@angular/core';

import { Icon } from '../../../components/icon';
import { WeightPipe } from '../../../components/pipes/weight.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { shownLot } from '../../../domain/production';
import { ProduccionActiva } from '../../../models/produccion';

const STATES: Record<string, { name: string; icon: string }> = {
  0: { name: 'paused', icon: 'pause-circle' },
  1: { name: 'running', icon: 'play' },
  2: { name: 'waiting', icon: 'circle' },
};
const OTHER_STATE = { name: 'other', icon: 'more' };

/** The productions under way in the kitchen, each with its state, lot and weight. */
@Component({
  selector: 'app-active-productions',
  imports: [Icon, TextPipe, WeightPipe],
  templateUrl: './active-productions.html',
  styleUrl: './active-productions.scss',
})
export class ActiveProductions {
  readonly productions = input.required<readonly ProduccionActiva[]>();

  /**
   * A template reaches only members of its class, hence this field.
   */
  protected readonly shownLot = shownLot;

  protected stateOf({ estadoId }: ProduccionActiva) {
    // Both 1 and '1' give running; 7 or a missing state gives other.
    return STATES[String(estadoId)] ?? OTHER_STATE;
  }
}
