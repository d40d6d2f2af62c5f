import { Overlays } from '../../services/overlays';

/** Asks whether each sealed piece is weighed here, or keeps the weight that its seal stands for. */
export const showAlertPesarIndividualmente = (overlays: Overlays): Promise<boolean> =>
  overlays.confirm({
    header: 'Lectura de precintos',
    message: '¿Quieres pesar individualmente cada artículo?',
    yes: 'SI',
    no: 'NO',
  });
