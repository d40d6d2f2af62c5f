/*
 * Serves a page that shows printed labels, together with the two addresses it reads from: a list
 * of printing times and a drawing of each label. A label's number is its place in the printer's
 * array, counted from 0, and the list of times has the same order. The page asks for the list
 * every second and fetches drawings only for the labels it doesn't show yet.
 */
import { Hono } from 'hono';
import { drawLabel } from '../equipment/label-drawing.ts';
import type { LabelPrinter } from '../equipment/label-printer.ts';

/** Shows what the demo's label printer has printed. */
export function printerPages(printer: LabelPrinter): Hono {
  const pages = new Hono();
  pages.get('/', (c) => c.html(page(printer.host)));
  pages.get('/labels', (c) => c.json(printer.labels.map(({ time }) => time)));
  // A label is a picture: nothing that it holds can act in the page.
  pages.get('/labels/:number{[0-9]+}', (c) => {
    // A number past the end gives undefined, hence the 404 below.
    const label = printer.labels[Number(c.req.param('number'))];
    if (!label) return c.notFound();
    return c.body(drawLabel(label.bytes), 200, {
      'Content-Type': 'image/svg+xml',
      'Content-Security-Policy': "default-src 'none'",
    });
  });
  return pages;
}

/**
 * Only the host is filled in here; the script joins its texts with +, since a dollar and brace
 * would be evaluated on the server. With 3 labels shown and 5 times received, it adds numbers 3
 * and 4, captioned 4 and 5, each on top. Fewer times than labels means that the printer's list
 * began anew, so the page clears its own. The time in a picture's address keeps the browser from
 * showing an old label under a number used again.
 */
const page = (host: string) => `<!doctype html>
<html lang="es">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Impresora de etiquetas</title>
    <link rel="icon" href="data:," />
    <style>
      :root { color-scheme: light dark; font: 1.0625rem system-ui, sans-serif; }
      body { background: light-dark(#eef1f2, #0d1519); color: light-dark(#14232b, #eef4f6); margin: 0; padding: 24px; }
      h1 { font-size: 1.375rem; margin: 0; }
      p { color: light-dark(#4d5f69, #a9bac3); }
      ol { display: grid; gap: 24px; grid-template-columns: repeat(auto-fill, minmax(min(100%, 22rem), 1fr)); list-style: none; margin: 0; padding: 0; }
      img { border-radius: 4px; display: block; outline: 1px solid light-dark(#cdd6da, #33444d); width: 100%; }
      time { display: block; font-variant-numeric: tabular-nums; margin-bottom: 8px; }
    </style>
  </head>
  <body>
    <h1>Impresora de etiquetas ${host}</h1>
    <p role="status">Sin etiquetas</p>
    <ol></ol>
    <script type="module">
      const status = document.querySelector('p');
      const list = document.querySelector('ol');

      async function refresh() {
        const times = await (await fetch('printer/labels')).json();
        if (times.length < list.children.length) list.replaceChildren();
        for (const time of times.slice(list.children.length)) {
          const number = list.children.length;
          const item = document.createElement('li');
          const when = document.createElement('time');
          const label = new Image();
          when.textContent = number + 1 + ' · ' + new Date(time).toLocaleTimeString('es');
          label.loading = 'lazy';
          label.alt = 'Etiqueta ' + (number + 1);
          label.src = 'printer/labels/' + number + '?' + time;
          item.append(when, label);
          list.prepend(item);
        }
        status.textContent = times.length ? times.length + (times.length === 1 ? ' etiqueta' : ' etiquetas') : 'Sin etiquetas';
      }

      for (;;) {
        await refresh().catch(() => (status.textContent = 'La demostración no responde'));
        await new Promise((resolve) => setTimeout(resolve, 1000));
      }
    </script>
  </body>
</html>
`;
