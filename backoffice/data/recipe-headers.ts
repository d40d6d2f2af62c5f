/** What is written about a recipe as a whole; its quantity and its picture stand in its article. */
export interface CabeceraEscandallo {
  empresa: string;
  articulo: string;
  /**
   * One step on each line, parted by line breaks.
   */
  preparacion: string;
  conservacion?: string;
  revisado_por?: string;
}

/**
 * The texts are plain, with bare < and & in them. For 124 the position gives the number, so the
 * seven courses run from '1. Aperitivos' to '7. Café'.
 */
export const recipeHeaders = (): CabeceraEscandallo[] => [
  header(
    '21',
    'Amasar la carne con el huevo y la sal.',
    'Formar bolas de 30 g y dorarlas a fuego vivo.',
    'Cocer 20 minutos en la salsa, a fuego suave.',
  ),
  header('24', 'Pesar 180 g, prensar y enfriar a < 3 °C.'),
  header('28', 'Sofreír a fuego lento 40 minutos.', 'Triturar y colar.'),
  header(
    '121',
    'Plancha a 220 °C, 3 minutos por cada lado.',
    'Montar: pan, alioli, carne, pimiento & perejil.',
  ),
  header(
    '124',
    ...['Aperitivos', 'Entrantes fríos', 'Entrantes calientes', 'Pescado', 'Carne', 'Postre', 'Café'].map(
      (course, at) =>
        `${at + 1}. ${course}: sacar todas las mesas a la vez y anotar la hora en la hoja de pase.`,
    ),
  ),
];

/**
 * Takes any number of steps; a single one, as for 24, has no line break. Storage and reviewer are
 * the same for each recipe.
 */
const header = (articulo: string, ...steps: string[]): CabeceraEscandallo => ({
  empresa: '1',
  articulo,
  preparacion: steps.join('\n'),
  conservacion: 'Nevera, de 0 a 4 °C',
  revisado_por: 'Carmen Ruiz Ortega',
});
