import { Registro } from '../../../models/registro';
import { isMuestreo, Rules } from './rules';

/** Only samples have a time. */
export const asksForTime = (rules: Rules, record: Registro): boolean =>
  rules.mostrar_hora_especifica && isMuestreo(rules, record);

/** When a sample was taken, in milliseconds. No time is also what can't be read, such as the server's zeros. */
export const momentOf = ({ hora_especifica_registro: time }: Registro): number | undefined =>
  Date.parse(time?.replace(' ', 'T') ?? '') || undefined;

export const lacksTime = (rules: Rules, record: Registro): boolean =>
  asksForTime(rules, record) && momentOf(record) === undefined;
