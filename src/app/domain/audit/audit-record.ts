import type { Capitulo } from '../../models/capitulo';
import type { Registro } from '../../models/registro';

/** The classes that the mark of a group's first record gives to the others. */
export const HIDDEN = 'ocultar_registros_agrupacion';
export const SHOWN = 'mostrar_registros_agrupacion';

/** What nobody can see holds up neither a save nor a phase. */
export const isOnScreen = ({ elemento_situacion, clase_agrupacion_show_hide }: Registro): boolean =>
  !!elemento_situacion && clase_agrupacion_show_hide !== HIDDEN;

/** What is left of a task that was filled in here, until the server says so. */
export function withCounts<T extends Capitulo>(task: T): T {
  const shown = (task.lectura ?? []).filter(isOnScreen);
  return {
    ...task,
    cant_tareas: shown.filter(({ cumplimentado }) => cumplimentado !== 'S').length,
    cant_incidencias: shown.filter(({ correcto }) => correcto === 'N').length,
  };
}
