import { Hono, type Context } from 'hono';
import type { Documento } from '../data/delivery-notes.ts';
import type { RestaurantGroup } from '../data/group.ts';

/**
 * A hue and a drawing for each subfamily of articles, within 160 × 96. `a` is a shape, `b` a light part of it, `c` a
 * line.
 */
const DRAWINGS: Record<string, [hue: number, shapes: string]> = {
  // A steaming pot
  '1': [
    14,
    '<path class="a" d="M46 48h68v24a14 14 0 0 1-14 14H60a14 14 0 0 1-14-14z"/><path class="a" d="M34 52h92v8H34zM42 38h76v7H42zM74 30h12v8H74z"/><path class="c" d="M64 24q-6-6 0-12M96 24q6-6 0-12"/>',
  ],
  // A fish
  '2': [
    200,
    '<path class="a" d="M34 50q34-38 70-4l22-18q-6 22 0 44l-22-18q-36 34-70-4z"/><circle class="b" cx="54" cy="46" r="4"/><path class="c" d="M72 36q8 14 0 28"/>',
  ],
  // A bowl under a drop
  '3': [
    2,
    '<path class="a" d="M40 50h80a40 34 0 0 1-80 0z"/><path class="b" d="M52 56h56q-3 8-10 12H62q-7-4-10-12z"/><path class="a" d="M80 14q14 18 0 26-14-8 0-26z"/>',
  ],
  // A carrot
  '4': [
    96,
    '<path class="a" d="M68 34h24q4 0 3 5L83 86q-3 6-6 0L65 39q-1-5 3-5z"/><path class="c" d="M80 32V12M76 32 62 16M84 32l14-16M70 50h10M82 62h8"/>',
  ],
  // A loaf
  '5': [
    36,
    '<path class="a" d="M34 62q0-30 30-30h32q30 0 30 30 0 14-14 14H48q-14 0-14-14z"/><path class="c" d="m58 42 8 16M76 42l8 16M94 42l8 16"/>',
  ],
  // A slice of cake
  '6': [
    328,
    '<path class="a" d="M38 48 96 24q26 4 26 24v32H38z"/><path class="b" d="M38 58h84v8H38z"/><circle class="a" cx="92" cy="18" r="7"/>',
  ],
  // A sack
  '7': [
    44,
    '<path class="a" d="M60 24h40l-8 12q22 20 18 42-2 8-10 8H60q-8 0-10-8-4-22 18-42z"/><path class="c" d="M66 37h28M68 62h24M72 70h16"/>',
  ],
  // A bottle and a glass
  '8': [
    176,
    '<path class="a" d="M58 10h12v20q10 6 10 16v40H48V46q0-10 10-16z"/><path class="b" d="M48 52h32v16H48z"/><path class="a" d="M90 48h26l-4 38H94z"/>',
  ],
  // A tomato
  '9': [
    130,
    '<ellipse class="a" cx="80" cy="56" rx="36" ry="30"/><path class="c" d="M80 30V14M80 30q-16-2-20 8M80 30q16-2 20 8M80 30v10"/>',
  ],
  // A carton and an egg
  '10': [
    214,
    '<path class="a" d="M48 36 60 16h20l12 20v50H48z"/><path class="b" d="M48 46h44v18H48z"/><ellipse class="a" cx="110" cy="70" rx="13" ry="16"/>',
  ],
  // A plate with a knife and a fork
  '12': [
    24,
    '<circle class="a" cx="80" cy="48" r="32"/><circle class="b" cx="80" cy="48" r="21"/><path class="c" d="M34 18v22q0 8 6 8t6-8V18M40 18v62M122 80V18q-10 6-8 34h8"/>',
  ],
  termometro: [
    200,
    '<path class="a" d="M70 18a10 10 0 0 1 20 0v34a18 18 0 1 1-20 0z"/><circle class="b" cx="80" cy="67" r="9"/><path class="c" d="M80 62V30M100 20h12M100 32h12M100 44h12"/>',
  ],
  cepillo: [
    160,
    '<path class="a" d="M74 8h12v40h22l8 40H44l8-40h22z"/><path class="b" d="M52 50h56v8H52z"/><path class="c" d="M62 66l-3 16M80 66v16M98 66l3 16"/>',
  ],
};
const COLOURS: Record<string, string> = { COLOR1: '#a9bac3', COLOR2: '#a3c4b4', COLOR4: '#9dbfca' };

/** Pictures as they were uploaded; the others are drawn as they are asked for, under the names in their records. */
export function pictures(data: RestaurantGroup): Hono {
  const site = new Hono();
  const send = (c: Context, svg: string | undefined) =>
    svg
      ? c.body(svg, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=3600' })
      : c.notFound();

  site.get('/images/skins_frontoffice/default/fondos/:name', (c) => {
    const colour = COLOURS[code(c)];
    return send(c, colour && drawing(colour));
  });
  site.get('/imgs/grupos/:name', (c) => {
    const group = data.groups.find(({ idGrupo }) => idGrupo === code(c));
    return send(c, group && food(group.idGrupo));
  });
  site.get('/imgs/clases_capitulo/:name', (c) => send(c, code(c) in DRAWINGS ? food(code(c)) : undefined));
  site.get('/imgs/registros_lectura/:path{.+}', (c) =>
    sendUploaded(c, data.recordPhotos.get(`/imgs/registros_lectura/${c.req.param('path')}`)),
  );
  site.get('/imgs/:folder{articulos|articulos_grande}/:name', (c) => {
    const uploaded = data.uploadedPictures.get(c.req.param('name'));
    if (uploaded) return sendUploaded(c, uploaded);
    const article = data.articles.find(({ codigo }) => codigo === code(c));
    return send(c, article && food(article.subfamilia, Number(article.codigo) % 5));
  });
  return site;
}

const sendUploaded = (c: Context, file: Documento | undefined) =>
  file ? c.body(new Uint8Array(file.contenido), 200, { 'Content-Type': file.tipo }) : c.notFound();

/** What a file is called, without its ending. */
const code = (c: Context) => c.req.param('name')?.split('.')[0] ?? '';

/** Articles of one subfamily share its drawing in neighbouring colours. */
function food(subfamily: string, shade = 0): string {
  const [hue, shapes] = DRAWINGS[subfamily] ?? [200, ''];
  const colour = (lightness: number) => `hsl(${hue + shade * 9} 38% ${lightness}%)`;
  const style =
    `.a{fill:${colour(42)}}.b{fill:${colour(86)}}` +
    `.c{fill:none;stroke:${colour(26)};stroke-width:4;stroke-linecap:round}`;
  return drawing(colour(78 - shade * 2), `<style>${style}</style>${shapes}`);
}

const drawing = (ground: string, shapes = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 96" width="320" height="192">` +
  `<rect width="160" height="96" fill="${ground}"/>${shapes}</svg>`;
