import type { Articulo } from '../../models/articulo';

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
    let rest = code.startsWith(SEPARATOR) ? code.slice(1) : code;
    while (rest) {
      const identifier = rest.slice(0, /^3[13]/.test(rest) ? 4 : 2);
      const field = FIELDS.get(identifier);
      if (!field) throw new Error('Identificador de aplicación no encontrado');
      const [text = ''] = rest.slice(identifier.length, identifier.length + field.length).split(SEPARATOR);
      field.read?.(barcode, text);
      rest = rest.slice(identifier.length + text.length);
      if (rest.startsWith(SEPARATOR)) rest = rest.slice(1);
    }
    return barcode;
  }

  /**
   * Expiry date as "YYYY-MM-DD"; null when the label has none or it is no date of the calendar. Day 00 stands for the
   * whole month.
   */
  getFechaCaducidad(): string | null {
    if (this.fecha_caducidad === null) return null;
    if (!this.fecha_caducidad) throw new Error('No se ha indicado la fecha de caducidad');
    const [year, month, day] = this.fecha_caducidad.split('-');
    const lastDay = () => new Date(Date.UTC(2000 + Number(year), Number(month), 0)).getUTCDate();
    const text = `20${year}-${month}-${day === '00' ? lastDay() : day}`;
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

/** Ends a field that is shorter than it may be. Cameras read it; many hand scanners leave it out. */
const SEPARATOR = '\x1d';

/**
 * The fields by application identifier. A lot or a quantity may be shorter than its field: without a separator it is
 * read exactly only when it fills the field or ends the code.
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
