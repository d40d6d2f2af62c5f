import { Etiqueta } from '../../../../models/articulo';
import { Escandallo } from '../../../../models/escandallo';
import { checkIfAllIngredientsValidated } from '../../recipe-line';
import { Modes } from './loading/modes';
import { Recipe } from './loading/recipe';
import { Visit } from './visit';

/** All that the page shows. */
export interface OpenVisit extends Visit, Modes, Recipe {
  /** To choose from; none when no label is printed while it runs. */
  labels: Etiqueta[];
  cod_restaurante: string;
}

/** An ingredient on the screen. */
export interface Row {
  /** Dialogs edit it in place. */
  record: Escandallo;
  /** The record as it stood after the last change. */
  line: Escandallo;
}

export const rowOf = (record: Escandallo): Row => ({ record, line: { ...record } });

/** The pieces of a selection production are read once it has started; every other one needs something recorded. */
export const isReady = (visit: OpenVisit, rows: readonly Row[]): boolean =>
  visit.isSeleccion ||
  checkIfAllIngredientsValidated(
    rows.map(({ line }) => line),
    {
      oneLot: visit.isProduccionSoloUnLotePorIngrediente,
      oneIngredient: visit.permitir_definir_lote_un_ingrediente === 'S',
    },
  );
