/** One ingredient of an article's recipe, without the names that its article gives it. */
export interface Escandallo {
  empresa: string;
  articulo: string;
  art_asociado: string;
  /** U units, P weight, UP both, SU and UV neither. */
  tipo_cant: string;
  peso_medio: string;
  cant_neta: string;
  merma: string;
  cant: string;
  mostrar_articulo: string;
  mostrar_lote: string;
  mostrar_peso: string;
  lleva_precinto: string;
  tipo_escandallo_desc: string;
  permitir_definir_lote_un_ingrediente: string;
}

export const recipes = (): Escandallo[] => [
  ...recipe('21', ['55', 1.6, 0.05], ['28', 0.9, 0], ['52', 0.1, 0]),
  ...recipe('24', ['55', 0.18, 0.005]),
  ...recipe('25', ['56', 0.12, 0], ['57', 0.5, 0], ['51', 0.08, 0], ['53', 0.07, 0]),
  ...recipe('26', ['55', 0.9, 0.03], ['28', 0.7, 0], ['57', 0.4, 0], ['51', 0.06, 0]),
  ...recipe('28', ['54', 2.9, 0.1], ['60', 0.15, 0]),
  ...recipe('30', ['58', 0.2, 0.12]),
  ...recipe('35', ['36', 1.5, 0], ['29', 0.6, 0]),
  ...recipe('36', ['59', 5, 0.9]),
  ...recipe('39', ['61', 0.8, 0], ['52', 0.3, 0], ['57', 0.35, 0]),
];

type Ingredient = [article: string, net: number, waste: number];

const recipe = (articulo: string, ...ingredients: Ingredient[]): Escandallo[] =>
  ingredients.map(([art_asociado, net, waste]) => ({
    empresa: '1',
    articulo,
    art_asociado,
    tipo_cant: 'P',
    peso_medio: '0',
    cant_neta: net.toFixed(3),
    merma: waste.toFixed(3),
    cant: (net + waste).toFixed(3),
    mostrar_articulo: '1',
    mostrar_lote: '1',
    mostrar_peso: '1',
    lleva_precinto: 'N',
    tipo_escandallo_desc: '',
    permitir_definir_lote_un_ingrediente: 'N',
  }));
