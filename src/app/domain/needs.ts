/** For the route of a page that opens only to who holds one of the menu options. `more` is for the page itself. */
export const needs = (idOpcionMenu: string | readonly string[], more: Record<string, unknown> = {}) => ({
  data: { ...more, idOpcionMenu: [idOpcionMenu].flat() },
});
