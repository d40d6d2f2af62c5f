interface Field {
  x: number;
  y: number;
  /** Of a line of text or of the barcode, in dots as everything here. */
  height: number;
  /** Where the text breaks, and into how many lines at most. */
  width?: number;
  lines?: number;
  isBarcode?: boolean;
  /** Characters may be written as _ and their code. */
  isEscaped?: boolean;
}

const COMMAND = /[\^~](A@|[A-Z][A-Z0-9])([^^~]*)/g;
const PAPER = { width: 800, height: 560 };
const TEXT_HEIGHT = 30;
const QR_HEIGHT = 200;

/**
 * A label as SVG, roughly as the printer lays it out: texts, boxes, and a barcode as a box with its code. What
 * is not in ZPL, the language of these printers, comes out as the text that it is.
 */
export function drawLabel(bytes: Buffer): string {
  // A label that names one encoding and is sent in another looks as wrong here as on paper.
  const encoding = bytes.includes('^CI28') ? 'utf-8' : 'windows-1252';
  const text = new TextDecoder(encoding).decode(bytes);
  const { width, height, shapes } = text.includes('^XA') ? layOut(text) : asWritten(text);
  return [
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="sans-serif">`,
    '<rect width="100%" height="100%" fill="#fff"/>',
    ...shapes,
    '</svg>',
  ].join('');
}

function layOut(label: string) {
  const paper = { ...PAPER };
  const shapes: string[] = [];
  let field: Field = { x: 0, y: 0, height: TEXT_HEIGHT };
  for (const [, command = '', parameters = ''] of label.matchAll(COMMAND)) {
    const [first = 0, second = 0, third = 0] = parameters.split(',').map((part) => Number(part) || 0);
    switch (command) {
      case 'PW':
        paper.width = first;
        break;
      case 'LL':
        paper.height = first;
        break;
      case 'FO':
      case 'FT':
        field = { x: first, y: second, height: TEXT_HEIGHT };
        break;
      case 'FB':
        field = { ...field, width: first, lines: second || 1 };
        break;
      case 'FH':
        field.isEscaped = true;
        break;
      case 'GB':
        shapes.push(box(field.x, field.y, first, second, third || 1));
        break;
      case 'FD':
        shapes.push(...draw(field, field.isEscaped ? unescape(parameters) : parameters));
        break;
      case 'BY':
        break;
      default:
        if (command.startsWith('A')) field.height = second || TEXT_HEIGHT;
        if (command.startsWith('B')) {
          field = { ...field, isBarcode: true, height: command === 'BQ' ? QR_HEIGHT : second || 80 };
        }
    }
  }
  return { ...paper, shapes };
}

function asWritten(text: string) {
  const lines = text.split(/\r?\n/);
  const shapes = lines.flatMap((line, index) => draw({ x: 20, y: 20 + index * 40, height: 30 }, line));
  return { width: PAPER.width, height: 60 + lines.length * 40, shapes };
}

function draw({ x, y, height, width, lines, isBarcode }: Field, text: string): string[] {
  if (isBarcode) {
    const length = Math.max(height, text.length * 17);
    return [box(x, y, length, height, 3), line(x + 10, y + height / 2 + 10, 28, text)];
  }
  return broken(text, width && width / (height / 2))
    .slice(0, lines)
    .map((part, index) => line(x, y + height * (0.8 + index), height, part));
}

/** Breaks a text between words into lines of so many letters. */
function broken(text: string, letters = Infinity): string[] {
  const lines = [''];
  for (const word of text.split(' ')) {
    const longer = `${lines.at(-1)} ${word}`.trim();
    if (longer.length <= letters) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}

const box = (x: number, y: number, width: number, height: number, border: number) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="none" stroke="#000" stroke-width="${border}"/>`;

const line = (x: number, y: number, size: number, text: string) =>
  `<text x="${x}" y="${y}" font-size="${size}">${asText(text)}</text>`;

/** Nothing in a label is markup, and XML has no place for most control characters. */
const asText = (text: string) =>
  text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`).replace(/[^\P{Cc}\t]/gu, '·');

const unescape = (text: string) =>
  text.replace(/_([\dA-F]{2})/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)));
