/*
 * Puts together today's tasks for three restaurants. Each group of tasks is a function that calls
 * task with shared field sets and a list of records; task and its records fill in the usual values
 * for whatever is left out. Field sets are spread from general to particular, so the order
 * matters: a later field replaces an earlier one. Dates and hours are worked out when the list is
 * built, relative to that moment. The functions use constants declared further down, so they can
 * run only once the whole module has been evaluated.
 */
import {
  between,
  task,
  written,
  type ArticuloMuestreo,
  type Capitulo,
  type Registro,
} from './audit-records.ts';
import { day, moment } from './dates.ts';

/** What has to be done today, by whom and within which hours; the README says what can be tried with each. */
export const auditChapters = (): Capitulo[] => [
  ...temperatures(),
  ...cleaning(),
  ...production(),
  ...maintenance(),
  ...orders(),
  ...otherRestaurants(),
];

/**
 * User type '1' is in both lists, so it gets the tasks of cooks and managers alike.
 */
const COOKS = ['1', '2'];
const MANAGERS = ['1', '3'];

/**
 * One offset lies behind and the other ahead, so the present falls within the hours. These three
 * are functions so that the hours are worked out anew for each list.
 */
const dueNow = () => ({ hora_minima: moment(-120), hora_maxima: moment(240) });
const later = () => ({ hora_minima: moment(180), hora_maxima: moment(300) });
/**
 * Both ends are already past, while `until` can still leave the task valid to the end of the day,
 * as in 105.
 */
const missed = () => ({ hora_minima: moment(-360), hora_maxima: moment(-240) });

const until = (date: string) => ({ desc_fecha_validez_cumplimentado: `${written(date)} 23:59` });

/**
 * Spread first in a task, so that the fields after it can replace its zone or format.
 */
const VALUES = { formato: '5', zona: '1', tipos_usuario: COOKS };
const NEEDS_ACTION = { obligar_accion_correctora_en_incorrectos: 'A' };
const NEEDS_ACTION_OR_COMMENT = { obligar_accion_correctora_en_incorrectos: 'S' };
/**
 * Codes of correctiveActions. The past readings use the first one for an incorrect record, so
 * their order counts.
 */
const COLD_ACTIONS = { acciones_correctoras: '["1","2","3","4"]' };

/**
 * Shared by five tasks in three restaurants. The lower limit comes first, also below zero: -25 to
 * -18 for the freezer, whose incorrect reading in the history is then -18 + 3.5 = -14.5. Its codes
 * are numbers in the JSON where the others are strings, so whoever reads them has to take both.
 * The last record lists no actions and so offers them all.
 */
const fridges = (): Parameters<typeof task>[3] => [
  ['Cámara de carnes', { ...between(0, 4), ...COLD_ACTIONS, elemento_referencia1: 'CF-01' }],
  ['Cámara de pescados', { ...between(0, 2), ...COLD_ACTIONS, elemento_referencia1: 'CF-02' }],
  [
    'Congelador de expedición',
    {
      ...between(-25, -18),
      ...{ acciones_correctoras: '[2,3,4]', elemento_referencia1: 'CG-01', elemento_num_serie: 'KX-88213' },
      ...{ parametros_controlar: 'Temperatura del aire', metodo: 'Leer la pantalla con la puerta cerrada' },
    },
  ],
  ['Expositor de postres', between(2, 8)],
];

/**
 * The tasks differ in what can happen to a value: hours that are open, ahead or past, devices that
 * read it, two phases with opposite limits, a group, a list to choose from and plain text. In 106
 * the limits within the group differ: 4 degrees is right for the first two records and too much
 * for the fish drawer, which ends at 2.
 */
const temperatures = (): Capitulo[] => [
  task('101', 'Cámaras y congeladores', { ...VALUES, ...dueNow(), ...NEEDS_ACTION }, fridges()),
  task('102', 'Cámaras con sonda', VALUES, [
    ['Cámara de verduras', { ...between(2, 8), ...read('SONDA-1') }],
    ['Abatidor', { ...between(-40, -30), ...read('SONDA-9') }],
    ['Botellero', { ...between(2, 10), ...read('') }],
    ['Cámara de lácteos', between(1, 5)],
    ['Cámara antigua', { ...between(0, 4), elemento_situacion: '' }],
  ]),
  task('103', 'Cocción y enfriamiento', { ...VALUES, ...NEEDS_ACTION_OR_COMMENT, zona: '2' }, [
    ['Albóndigas en salsa', { ...between(75, 100), ...COOKING, numero_fase: '1' }],
    ['Caldo de ave', { ...between(75, 100), ...COOKING, numero_fase: '1' }],
    ['Albóndigas en salsa', { ...between(0, 10), ...CHILLING, numero_fase: '2' }],
    ['Caldo de ave', { ...between(0, 10), ...CHILLING, numero_fase: '2' }],
  ]),
  task('104', 'Cámaras al cierre', { ...VALUES, ...later() }, fridges()),
  task('105', 'Cámaras a la apertura', { ...VALUES, ...missed(), ...until(day()), avisar: true }, fridges()),
  task(
    '106',
    'Mesas frías',
    { ...VALUES, copiar_valor_registro_padre_en_agrupacion: 'S', titulo_columna_valor: 'Temperatura °C' },
    [
      ['Mesa fría, cuba central', { ...between(0, 6), ...head('1') }],
      ['Mesa fría, cajón izquierdo', { ...between(0, 6), ...member('1') }],
      ['Mesa fría, cajón de pescado', { ...between(0, 2), ...member('1') }],
    ],
  ),
  task('107', 'Aceite de las freidoras', { ...VALUES, zona: '2' }, [
    ['Freidora grande', { ...between(0, 24), ...OIL }],
    ['Freidora pequeña', { ...between(0, 24), ...OIL }],
  ]),
  task('108', 'Lotes del hielo', { ...VALUES, zona: '2', tipo_valor_toma_valor: 'A' }, [
    ['Máquina de hielo'],
    ['Cubitos comprados'],
  ]),
];

const COOKING = { metodo: 'Pinchar la pieza mayor en el centro' };
/**
 * Chilling has a single action, '3'. Cooking lists none, so its incorrect past readings fall back
 * on '6', with a value of 75 - 6.5 = 68.5.
 */
const CHILLING = { metodo: 'Medir a las dos horas', acciones_correctoras: '["3"]' };
/**
 * To be used with an upper limit of 24, which makes '10' and '20' correct and '30' incorrect. The
 * worst value has to stay last, because the history takes the last one for an incorrect record.
 */
const OIL: Partial<Registro> = {
  valores_elegir: 'L',
  valores_registros: {
    datos_array: [
      { valor: '10', descripcion: 'Claro', color: '#e8c547' },
      { valor: '20', descripcion: 'Dorado oscuro', color: '#b06a1f' },
      { valor: '30', descripcion: 'Marrón: hay que cambiarlo', color: '#4a2c12' },
    ],
  },
};

function read(device: string): Partial<Registro> {
  return {
    elemento_forzar_lectura: 'S',
    elemento_id_equipo_dispositivo: device,
    elemento_tipo_dispositivo: 'Termómetro',
  };
}

/**
 * A group is held together by its number alone, which `member` has to repeat. Records that use
 * neither helper are in group '0' and don't say whether they come first.
 */
const head = (group: string) => ({ muestreo_numero_agrupacion: group, agrupacion_es_primer_registro: 'S' });
const member = (group: string) => ({ muestreo_numero_agrupacion: group, agrupacion_es_primer_registro: 'N' });

/**
 * The parts are company, restaurant, chapter, day, record and reading, so '2' has to remain the
 * position of 'Conducto' in task 205. It is worked out on each call because it contains the day.
 */
const ductPhoto = () => `/imgs/registros_lectura/1/1/205/${day()}/2/0/conducto.svg`;

/**
 * Names no format, which leaves the '10' that task gives by default: plain checks.
 */
const CHECKS = { tipos_usuario: MANAGERS, zona: '2' };
/**
 * For a task that is opened half filled in, as 206 with two of its three records. The history
 * clears these marks before it sets its own.
 */
const done = (): Partial<Registro> => ({
  correcto: 'S',
  cumplimentado: 'S',
  fecha_cumplimentado: moment(-30),
});

/**
 * 203 and 204 differ in what the head of a group does to the others, 'I' or 'M'; 'Jabón y papel'
 * belongs to no group. 207 is weekly and has no reading yet, so it carries isMock together with a
 * null idRepeticion; its past copies count as reading 0.
 */
const cleaning = (): Capitulo[] => [
  task('201', 'Limpieza del obrador', { ...CHECKS, ...dueNow(), ...NEEDS_ACTION_OR_COMMENT }, [
    ['Suelos y desagües', { acciones_correctoras: '["5"]' }],
    ['Mesas de trabajo'],
    ['Cortadora de fiambre', { acciones_correctoras: '["4","5"]' }],
    ['Cubos de residuos'],
  ]),
  task('202', 'Orden del almacén', { ...CHECKS, zona: '3', valor_defecto: 'S' }, [
    ['Nada en el suelo'],
    ['Productos de limpieza aparte'],
    ['Lo que caduca antes, delante'],
  ]),
  task(
    '203',
    'Vestuarios y aseos',
    {
      ...{ ...CHECKS, ...NEEDS_ACTION_OR_COMMENT, descripcion_correcto: 'Limpio' },
      ...{ descripcion_incorrecto: 'Sucio', agrupacion_tipo_funcionamiento: 'I' },
    },
    [['Vestuario', head('1')], ['Taquillas', member('1')], ['Duchas', member('1')], ['Jabón y papel']],
  ),
  task('204', 'Desinfección de utensilios', { ...CHECKS, agrupacion_tipo_funcionamiento: 'M' }, [
    ['Cuchillos', head('1')],
    ['Cuchillo de pescado', member('1')],
    ['Cuchillo de pan', member('1')],
    ['Tablas', head('2')],
    ['Tabla roja', member('2')],
  ]),
  task('205', 'Campana extractora', { ...CHECKS, ...NEEDS_ACTION_OR_COMMENT }, [
    ['Filtros', { obligatorio_fotografia: 'S' }],
    ['Conducto', { imagenes: JSON.stringify([ductPhoto()]) }],
  ]),
  task('206', 'Apertura de la cocina', { ...CHECKS, ...NEEDS_ACTION }, [
    ['Lavamanos con jabón', done()],
    ['Uniformes limpios', done()],
    ['Pulverizador etiquetado'],
  ]),
  task(
    '207',
    'Limpieza a fondo de las cámaras',
    {
      ...CHECKS,
      zona: '1',
      periodicidad: '7',
      isMock: true,
      idRepeticion: null,
      ...until(day()),
      is_last_day_to_fill_out: true,
    },
    [['Paredes y techo'], ['Juntas de las puertas'], ['Evaporadores']],
  ),
];

/**
 * '0' has to stay first, as NO_ARTICLE is taken from that position. The records don't share this
 * list, since each one is given a deep copy of its fields.
 */
const ARTICLES: ArticuloMuestreo[] = [
  { idArticulo: '0', desc_corta: 'Sin artículo' },
  { idArticulo: '21', desc_corta: 'Albóndigas en salsa' },
  { idArticulo: '24', desc_corta: 'Hamburguesa de ternera 180 g' },
  { idArticulo: '29', desc_corta: 'Alioli' },
  { idArticulo: '-1', desc_corta: 'Otro' },
];
/**
 * The cast tells the type checker that the first element exists.
 */
const [NO_ARTICLE] = ARTICLES as [ArticuloMuestreo];

/**
 * The given fields come last and win over these, so a sample can be made optional or get other
 * limits. With between(0, 0) the limits are equal and the history treats it as a check without a
 * value.
 */
const sample = (fields: Partial<Registro> = {}): Partial<Registro> => ({
  formato: '17',
  muestreo_obligatorio: 'S',
  pedir_articulo_muestreo: 'S',
  articulos_muestreo: ARTICLES,
  idArticulo_muestreo: '0',
  ...between(0, 8),
  ...fields,
});
/**
 * For the later records of a group: they don't ask for an article and start with none. In the
 * history they get the one of the group's first asking record, so they still need the list of
 * articles from `sample`.
 */
const FROM_GROUP = { pedir_articulo_muestreo: 'N', articulo_seleccionado: NO_ARTICLE };

/**
 * Format '50' leaves the format to each record, so the records of `delivery` have to name their
 * own.
 */
const DELIVERY = { ...VALUES, formato: '50', zona: '3', periodicidad: '-1' };
const delivery = (): Parameters<typeof task>[3] => [
  ['Temperatura del género', { ...between(0, 5), formato: '5', acciones_correctoras: '["7"]' }],
  ['Envases enteros y limpios', { acciones_correctoras: '["7"]', formato: '10' }],
];

/**
 * 303 is there three times: the row to start a new reading from, then readings 0 and 1. Its code
 * alone therefore doesn't identify a task; the reading is needed too. Only the two real readings
 * have a past. In 305 the limit between phases is 30 minutes, and the history relies on it: 20
 * minutes pass as correct and 45 as late. 'Muestra de pastelería' offers no real article, so it
 * stays open in the past readings.
 */
const production = (): Capitulo[] => [
  task('301', 'Muestras del servicio', { ...VALUES, ...NEEDS_ACTION_OR_COMMENT, formato: '17', zona: '2' }, [
    ['Primera muestra', sample({ ...head('1') })],
    ['La misma, a la hora', sample({ ...member('1'), ...FROM_GROUP })],
    ['Muestra de la barra', sample({ muestreo_obligatorio: 'N', ...head('2') })],
    ['Muestra de pastelería', sample({ articulos_muestreo: [NO_ARTICLE], ...head('3') })],
    ['Etiqueta con fecha', sample({ ...between(0, 0), muestreo_obligatorio: 'N', ...head('4') })],
  ]),
  task('302', 'Ronda del autoservicio', { ...VALUES, ...NEEDS_ACTION_OR_COMMENT, formato: '50', zona: '2' }, [
    ['Baño maría', { ...between(65, 90), formato: '5', acciones_correctoras: '["3","6"]' }],
    ['Protector de estornudos', { formato: '10' }],
    ['Plato testigo', sample(head('1'))],
    ['Aceite de la plancha', { ...between(0, 24), ...OIL, formato: '5' }],
  ]),
  task('303', 'Recepción de mercancía', { ...DELIVERY, idRepeticion: null, isMock: true }, delivery()),
  task(
    '303',
    'Recepción de mercancía',
    { ...DELIVERY, descripcion_elemento_muestreo_dinamico: 'Pescados del Norte' },
    delivery(),
  ),
  task(
    '303',
    'Recepción de mercancía',
    { ...DELIVERY, descripcion_elemento_muestreo_dinamico: 'Huerta Sol', idRepeticion: 1 },
    delivery(),
  ),
  task(
    '304',
    'Enfriamiento de platos cocinados',
    { ...VALUES, ...NEEDS_ACTION_OR_COMMENT, formato: '17', zona: '2' },
    [
      ['Al salir del horno', sample({ ...between(75, 100), ...head('1'), numero_fase: '1' })],
      ['A las dos horas', sample({ ...between(0, 10), ...member('1'), ...FROM_GROUP, numero_fase: '2' })],
    ],
  ),
  task(
    '305',
    'Muestras testigo del bufé',
    {
      ...{ ...VALUES, ...NEEDS_ACTION_OR_COMMENT, formato: '17', zona: '2', pedir_hora_registros: 'S' },
      ...{ titulo_hora: 'Hora de la muestra', tiempo_max_entra_fases: '30' },
    },
    [
      ['Plato caliente, al salir de la cocina', sample({ ...between(65, 90), ...head('1') })],
      ['Plato caliente, en el bufé', sample({ ...between(65, 90), ...member('1'), ...FROM_GROUP })],
      ['Plato frío, al salir de la cámara', sample({ ...head('2'), obligatorio_fotografia: 'S' })],
      ['Plato frío, en el bufé', sample({ ...member('2'), ...FROM_GROUP })],
    ],
  ),
];

/**
 * Its code would put it in class '4', so it names class '2' itself. The long names, references and
 * serial number are there for one record only, next to two with hardly any fields. It stays valid
 * until the end of tomorrow.
 */
const maintenance = (): Capitulo[] => [
  task(
    '401',
    'Comprobación de las trampas, las mosquiteras y los cierres de todas las puertas que dan al exterior',
    {
      ...{ ...CHECKS, ...NEEDS_ACTION_OR_COMMENT, zona: '3', clase_capitulo: '2', tipo: 2 },
      ...until(day(1)),
      info_extra_titulo: 'Empresa de control de plagas',
      info_extra_texto: 'Sanidad Ambiental del Mediterráneo, 900 123 456, de lunes a sábado',
    },
    [
      [
        'Mosquitera',
        {
          descripcion_registro:
            'Mosquitera de la ventana del almacén de productos de limpieza, junto al muelle de carga',
          ...{ elemento_referencia1: 'MOSQ-ALM-0012', elemento_referencia2: 'Planta baja, lado norte' },
          ...{ elemento_num_serie: 'SN-2024-000-118-773' },
        },
      ],
      ['Trampa de luz ultravioleta de la entrada de proveedores'],
      ['Cierre automático de la puerta basculante', { acciones_correctoras: '["4"]' }],
    ],
  ),
];

/**
 * An order has no records, so its past readings have none either and never an incorrect one. The
 * order number has to be numeric, as the history counts back from it: yesterday's is 6000, to be
 * delivered today.
 */
const orders = (): Capitulo[] => [
  task(
    '501',
    'Pedido de Taberna El Ancla',
    {
      ...{ class: 'PedidoCentral', clase_capitulo: '3', tipos_usuario: COOKS, zona: '3' },
      ...{ anyped: day().slice(0, 4), numped: '6001', fecha_entrega_solicitada: day(1) },
      ...{ nombre_plantilla: 'Pedido semanal', nombre_especie: 'Carne y pescado' },
    },
    [],
  ),
];

/** Some of them have the codes of the first restaurant's. */
const otherRestaurants = (): Capitulo[] => [
  task('101', 'Cámaras del Puerto', { ...VALUES, restaurante: '2', tipos_usuario: ['1', '4'] }, fridges()),
  task(
    '202',
    'Limpieza de la terraza',
    {
      ...{ restaurante: '2', zona: '2', tipos_usuario: ['1', '3', '4'] },
      ...{ bloqueado: 'S', client_id_bloqueo: 'tableta-del-puerto', app_device_token_bloqueo: 'PUERTO' },
      fecha_hora_bloqueo: moment(-45),
    },
    [['Mesas y sillas'], ['Toldo']],
  ),
  task('101', 'Cámaras del Mercado', { ...VALUES, restaurante: '3' }, fridges()),
  task('201', 'Limpieza del puesto', { ...CHECKS, restaurante: '3' }, [['Mostrador'], ['Suelo']]),
];
