import { Capitulo } from '../../../models/capitulo';
import { AccionCorrectora, AccionOfrecida, Registro } from '../../../models/registro';

/** What the records of a task ask for. */
export const FORMATO = {
  /** A value, judged by its limits. */
  TOMA_VALOR: 5,
  /** Correct or incorrect. */
  CHECKLIST: 10,
  /** A value of an article that was taken as a sample. */
  MUESTREO_CON_VALOR: 17,
  /** Each record has a format of its own. */
  DEPENDE_REGISTRO: 50,
} as const;

/** What holds for every record of a task. */
export interface Rules {
  readonly formato: number;
  /** Values are free text, and always correct. */
  readonly toma_valor_alfanumerico: boolean;
  readonly agrupacion_tipo: string;
  /** The first record of a group passes its value on to the others. */
  readonly copiar_valor_agrupacion_con_el_elemento: boolean;
  /** What an incorrect record needs: "N" nothing, "S" an action or a comment, "A" an action. */
  readonly obligar_accion_correctora_en_incorrectos: string;
  /** Samples need the time at which they were taken. */
  readonly mostrar_hora_especifica: boolean;
  /** How many minutes after the first of its group a sample may be taken; 0 when nobody has said so. */
  readonly tiempo_max: number;
  /** All that there are. */
  readonly acciones_correctoras: readonly AccionOfrecida[];
  /** Samples may be of articles that aren't offered, and of none that was chosen. */
  readonly muestreo_valor_show_others: boolean;
}

export function rulesOf(
  task: Capitulo,
  acciones_correctoras: readonly AccionCorrectora[],
  muestreo_valor_show_others: boolean,
): Rules {
  const formato = Number(task.formato);
  const takesValues = formato === FORMATO.TOMA_VALOR || formato === FORMATO.MUESTREO_CON_VALOR;
  return {
    formato,
    toma_valor_alfanumerico: takesValues && task.tipo_valor_toma_valor === 'A',
    agrupacion_tipo: task.agrupacion_tipo_funcionamiento ?? '',
    copiar_valor_agrupacion_con_el_elemento: task.copiar_valor_registro_padre_en_agrupacion === 'S',
    obligar_accion_correctora_en_incorrectos: task.obligar_accion_correctora_en_incorrectos ?? '',
    mostrar_hora_especifica:
      task.titulo_hora !== '' && task.tiempo_max_entra_fases !== '' && task.pedir_hora_registros === 'S',
    tiempo_max: Math.trunc(Number(task.tiempo_max_entra_fases)) || 0,
    acciones_correctoras: acciones_correctoras.map(({ codigo, accion }) => ({ codigo, accion_desc: accion })),
    muestreo_valor_show_others,
  };
}

/** What the mark of a group's first record does to the others: "I" hides or shows them, "M" marks them too. */
export const drivesGroups = ({ agrupacion_tipo }: Rules): boolean => ['I', 'M'].includes(agrupacion_tipo);

/** What the server has found: it says 1 and 0 too. Nothing when nobody has judged it yet. */
export const foundOf = ({ correcto }: Registro): 'S' | 'N' | undefined =>
  ['S', '1'].includes(String(correcto)) ? 'S' : ['N', '0'].includes(String(correcto)) ? 'N' : undefined;

export const formatoOf = ({ formato }: Rules, record: Registro): number =>
  formato === FORMATO.DEPENDE_REGISTRO ? Number(record.formato) : formato;

export const isMuestreo = (rules: Rules, record: Registro): boolean =>
  formatoOf(rules, record) === FORMATO.MUESTREO_CON_VALOR;

/** Both limits to the letter: "0" doesn't count. */
const isValorMaximoYMinimo0 = ({ valor_minimo, valor_maximo }: Registro): boolean =>
  valor_minimo === '0.00' && valor_maximo === '0.00';

/** A line to check among values to measure. */
const isChecklistInTomaValor = ({ formato }: Rules, record: Registro): boolean =>
  formato === FORMATO.MUESTREO_CON_VALOR && isValorMaximoYMinimo0(record);

/** People mark it; else it has a value. */
export const isMarked = (rules: Rules, record: Registro): boolean =>
  formatoOf(rules, record) === FORMATO.CHECKLIST || isChecklistInTomaValor(rules, record);

/** What was found is what its marks say, even where a value sets them. */
export const followsMarks = (rules: Rules, record: Registro): boolean =>
  formatoOf(rules, record) === FORMATO.CHECKLIST || isValorMaximoYMinimo0(record);
