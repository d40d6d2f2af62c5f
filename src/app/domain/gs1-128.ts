import type { Articulo } from '../models/articulo';

/** What a GS1-128 label says about the goods that carry it. */
export class GS1128Barcode {
  eanCode = '';
  articulo: Articulo | null = null;
  lote = '';
  /** Net weight in kilograms. */
  peso = 0;
  /** Gross weight in kilograms. */
  peso_bruto = 0;
  /** "YY-MM-DD". */
  fecha_caducidad: string | null = null;
  cantidad: string | number = 0;
  estado: string | number = 0;
  unidades_caja = 0;
  numlin: string | null = null;
  /** The whole code as scanned. */
  codigo_128 = '';
  descripcion = '';

  static parseGS1128(code: string): GS1128Barcode {
    const barcode = new GS1128Barcode();
    barcode.codigo_128 = code;
    let rest = code;
    while (rest) {
      const identifier = rest.slice(0, /^3[13]/.test(rest) ? 4 : 2);
      const field = FIELDS.get(identifier);
      if (!field) throw new Error('Identificador de aplicación no encontrado');
      const end = identifier.length + field.length;
      field.read?.(barcode, rest.slice(identifier.length, end));
      rest = rest.slice(end);
    }
    return barcode;
  }

  /** Expiry date as "YYYY-MM-DD"; null when the label has none or it is no date of the calendar. */
  getFechaCaducidad(): string | null {
    if (this.fecha_caducidad === null) return null;
    if (!this.fecha_caducidad) throw new Error('No se ha indicado la fecha de caducidad');
    const text = `20${this.fecha_caducidad}`;
    const date = new Date(`${text}T00:00:00Z`);
    return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text) ? text : null;
  }

  isValid(): boolean {
    return this.articulo !== null;
  }

  isCantidadCajas(): boolean {
    return this.unidades_caja > 1;
  }
}

interface Field {
  length: number;
  read?: (barcode: GS1128Barcode, text: string) => void;
}

const readDate: Field['read'] = (barcode, text) => {
  barcode.fecha_caducidad = `${text.slice(0, 2)}-${text.slice(2, 4)}-${text.slice(4)}`;
};

/** The fourth digit of a weight's identifier says how many decimals the weight has. */
const weight = (identifier: string, member: 'peso' | 'peso_bruto') =>
  Array.from({ length: 10 }, (_, decimals): [string, Field] => [
    `${identifier}${decimals}`,
    { length: 6, read: (barcode, text) => (barcode[member] = Number(text) / 10 ** decimals || 0) },
  ]);

/**
 * The fields by application identifier. A lot or a quantity may be shorter than its field, but nothing in
 * the code says so: it is read exactly only when it fills the field or ends the code.
 */
const FIELDS = new Map<string, Field>([
  ['00', { length: 18 }], // shipping container
  ['01', { length: 14, read: (barcode, text) => (barcode.eanCode = text.replace(/^0/, '')) }],
  ['02', { length: 14, read: (barcode, text) => (barcode.eanCode = text.slice(1)) }], // contained articles
  ['10', { length: 20, read: (barcode, text) => (barcode.lote = text) }],
  ['11', { length: 6 }], // production date
  ['13', { length: 6 }], // packaging date
  ['15', { length: 6, read: readDate }], // best before
  ['17', { length: 6, read: readDate }], // expiry
  ['37', { length: 8, read: (barcode, text) => (barcode.cantidad = text) }],
  ['91', { length: 2, read: (barcode, text) => (barcode.estado = text) }],
  ['92', { length: 4, read: (barcode, text) => (barcode.numlin = text) }],
  ...weight('310', 'peso'),
  ...weight('330', 'peso_bruto'),
]);
