import { Capitulo } from '../../../../models/capitulo';

/** A task of one day, once a day unless it says otherwise. */
export const task = (fields: Partial<Capitulo>): Capitulo => ({
  ...{ empresa: '1', restaurante: '2', codigo: '12', capitulo: '12', fecha: '2027-01-08', idRepeticion: 0 },
  ...fields,
});
