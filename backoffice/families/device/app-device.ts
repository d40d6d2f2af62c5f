/*
 * Gives a device its record and parameters and stores the configuration that it sends. Reading
 * finds the device by its token, saving by the code in the path. Saved parameters also move the
 * record to the company and restaurant that they name.
 */
import { identified, type Family } from '../../api/family.ts';
import { refuse, refuseMissing } from '../../api/refusal.ts';
import { setParameter } from '../../data/devices.ts';

interface SavedConfig {
  values: Record<string, unknown>;
  param_data?: Record<string, { tipo_parametro: string }>;
}

export const appDevice: Family = (api, data) => {
  const byToken = (token?: string) => data.devices.find(({ record }) => record.token_config === token);

  // An unknown token gets an empty list here, whereas the configuration below refuses it with 401.
  api.get('/AppDevice/all', (c) => {
    const device = byToken(c.get('query').auth_token);
    return c.json(device ? [device.record] : []);
  });

  api.get('/AppDevice/Config/all', (c) => {
    const device = byToken(c.get('query').auth_token) ?? refuse(401, 'auth_token no válido');
    return c.json(Object.entries(device.parameters).map(([clave, parameter]) => ({ clave, ...parameter })));
  });

  // A device that has moved still names the centre that it knew: its own code is enough to find it.
  api.post('/AppDevice/Config/saveconfig/:empresa/:restaurante/:codigo', identified(data), (c) => {
    const { record, parameters } =
      data.devices.find(({ record }) => record.codigo === c.req.param('codigo')) ??
      refuseMissing('AppDevice');
    const { values, param_data: types } = c.get('body') as SavedConfig;
    for (const [clave, value] of Object.entries(values)) {
      setParameter(parameters, clave, value, types?.[clave]?.tipo_parametro);
    }
    // Runs after the loop, so that values saved just now count. An empty value keeps the code that
    // the record had.
    record.empresa = parameters.cod_empresa?.valor || record.empresa;
    record.restaurante = parameters.cod_restaurante?.valor || record.restaurante;
    return c.json({ ok: true });
  });
};
