/*
 * Serves the macrogroups, and the groups with their articles nested in them. The query narrows the
 * groups and also decides which fields an article brings along.
 */
import type { Family } from '../api/family.ts';
import { filter, pick } from '../api/select.ts';
import { hasRecipe } from './recetas/lookup.ts';

export const frontOffice: Family = (api, data) => {
  api.get('/ElementoGestion/FrontOffice/Macrogrupo/all', (c) => c.json(data.macrogroups));

  api.get('/ElementoGestion/FrontOffice/Grupo/all', (c) => {
    const query = c.get('query');
    // '-' ("as the warehouse says") may stand among the codes and names no macrogroup itself.
    const wanted = (query.idMacrogrupo ?? '').split(',').filter((code) => code && code !== '-');
    // With no code left all groups pass: '5,-' keeps those of macrogroup 5, while '-' alone keeps
    // every group.
    const groups = data.groups.filter(({ idMacrogrupo }) => !wanted.length || wanted.includes(idMacrogrupo));
    return c.json(groups.map((group) => ({ ...group, desglose: articlesOf(group.idGrupo, query) })));
  });

  // Declared below the route that uses it, which works because the handler runs only when a
  // request comes in. `tiene_escandallo` is absent, not false, unless the query asks for it with
  // the text 'true'.
  const articlesOf = (idGrupo: string, query: Record<string, string>) =>
    filter(data.articles, { empresa: query.idEmpresa ?? '' })
      .filter((article) => article.idGrupo === idGrupo)
      .map((article) => ({
        idArticulo: article.codigo,
        ...pick(article, query.atributos_devolver),
        ...(query.get_if_has_escandallo === 'true' && {
          tiene_escandallo: hasRecipe(data, article),
        }),
      }));
};
