/*
 * Answers who the users are and what they may do and where. Login shares `checkPassword` with the
 * token route but returns the user and opens no session. Both lists for choosing a user add the
 * encoded password through `forSelection`, which copies each user and leaves the stored one as it
 * was.
 */
import type { Family } from '../../api/family.ts';
import { select } from '../../api/select.ts';
import { encodedPassword, type Account } from '../../data/people.ts';
import { checkPassword } from './auth.ts';

export const users: Family = (api, data) => {
  const forSelection = (accounts: Account[]) =>
    accounts.map((account) => ({ ...account.usuario, encoded_password: encodedPassword(account) }));

  api.post('/ElementoGestion/Usuario/login', (c) => {
    const { nombre, password } = c.get('body') as { nombre: string; password: string };
    return c.json(checkPassword(data, nombre, password).usuario);
  });

  api.get('/ElementoGestion/TipoUsuario/ZantivoPermission/all', (c) =>
    c.json(data.permissions[c.get('query').idTipoUsuario ?? ''] ?? []),
  );

  api.get('/ElementoGestion/Usuario/Restaurante/user/:empresa/:restaurante/:codigo', (c) => {
    // An unknown user has no restaurants and so gets an empty list, not a refusal.
    const codes =
      data.accounts.find(({ usuario }) => usuario.codigo === c.req.param('codigo'))?.restaurantes ?? [];
    // The fields are renamed before `select`, so the query must use the new names.
    const rows = data.restaurants
      .filter(({ codigo }) => codes.includes(codigo))
      .map(({ empresa, codigo, nombre }) => ({
        idEmpresaAsociada: empresa,
        idRestauranteAsociado: codigo,
        nombre,
      }));
    return c.json(select(rows, c.get('query')));
  });

  api.get('/plugins/tov_audit/ElementoGestion/Usuario/ZantivoTasksToday/all', (c) => {
    // Only an explicit 'N' hides a user; a missing value shows it.
    const shown = data.accounts.filter(({ usuario }) => usuario.tov_audit_mostrar_en_tareas_de_hoy !== 'N');
    return c.json(select(forSelection(shown), c.get('query')));
  });

  api.get('/ElementoGestion/TipoUsuario/ZantivoSeleccionUsuarios/all', (c) =>
    c.json(select(forSelection(data.accounts), c.get('query'))),
  );
};
