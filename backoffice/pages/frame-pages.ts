/**
 * Builds small HTML pages that talk to the page around them, once, when the module loads, and maps
 * them to their addresses. Each button's text goes into the markup and its message into an array
 * in the page's script; the two are matched by position, so the second button posts the second
 * message. In the browser the page also lists the parameters of its address, leaving out the
 * user's password, and posts only to the origin of the page that embeds it.
 */
interface FrameButton {
  text: string;
  /** An expression of the page's script. */
  message: string;
}

/** A back-office page as the app embeds it: shows what it was given and sends messages back. */
const framePage = (title: string, buttons: FrameButton[]) => `<!doctype html>
<html lang="es">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>${title}</title>
    <style>
      :root { color-scheme: light dark; font: 1.0625rem system-ui, sans-serif; }
      body { margin: 0 auto; max-width: 44rem; padding: 1.5rem; }
      button {
        background: #0b6780; border: 0; border-radius: 12px; color: #fff; cursor: pointer;
        display: block; font: 650 1.375rem system-ui, sans-serif; margin-bottom: 12px;
        min-height: 72px; padding: 12px; width: 100%;
      }
      button + button { background: none; border: 2px solid; color: inherit; }
      dl { display: grid; gap: 8px 24px; grid-template-columns: max-content 1fr; }
      dd { font-weight: 650; margin: 0; overflow-wrap: anywhere; }
    </style>
  </head>
  <body>
    <h1>${title}</h1>
    ${buttons.map(({ text }) => `<button>${text}</button>`).join('\n    ')}
    <h2>Datos recibidos</h2>
    <dl></dl>
    <script type="module">
      const list = document.querySelector('dl');
      for (const [name, value] of new URLSearchParams(location.search)) {
        if (name === 'password_usuario') continue;
        const term = document.createElement('dt');
        const detail = document.createElement('dd');
        term.textContent = name;
        detail.textContent = value;
        list.append(term, detail);
      }

      const messages = [${buttons.map(({ message }) => message).join(', ')}];
      // Nobody but the page around this one may read the message.
      const around = location.ancestorOrigins?.[0] ?? new URL(document.referrer || location.href).origin;
      document.querySelectorAll('button').forEach((button, at) => {
        button.onclick = () => window.parent.postMessage(messages[at], around);
      });
    </script>
  </body>
</html>
`;

/**
 * The two messages here are objects with an action, a destination and parameters, whereas the
 * pages below post plain texts.
 */
const shortcut = framePage('Página de la oficina', [
  {
    text: 'Etiquetar croquetas de jamón',
    message: `{
        action: 'MOVE',
        destination: '/produccion/etiquetas-peso-articulo',
        parameters: { articulo: 25 },
      }`,
  },
  {
    text: 'Avisar a la app',
    message: `{ action: 'AVISO', destination: '/menu', parameters: { texto: 'Mesa 12: sin gluten' } }`,
  },
]);

/**
 * The message needs quotes of its own within the string, because it is pasted into the script as
 * code. Placed second in a page, this button is drawn as an outline.
 */
const WITHOUT_TEXT = { text: 'Salir sin hacer nada', message: "''" };

/**
 * So "á" leaves as two characters, with the codes 195 and 161, and whoever shows the text has to
 * join them into UTF-8 again.
 */
const centralOrder = framePage('Pedido a central', [
  {
    text: 'Enviar el pedido',
    // This page alone writes each byte of its text as a character.
    message: `String.fromCharCode(...new TextEncoder().encode('Pedido enviado a la central: llegará mañana'))`,
  },
  WITHOUT_TEXT,
]);

const replenishment = framePage('Reposición automática', [
  { text: 'Crear la reposición', message: "'Reposición creada'" },
  WITHOUT_TEXT,
]);

/**
 * Comes first in its pages and so gets the filled style; the button after it is the one that sends
 * words.
 */
const DONE = { text: 'Listo', message: "''" };

const costingSheet = framePage('Escandallo', [
  DONE,
  { text: 'Guardar y avisar a la app', message: "'Escandallo guardado'" },
]);

const technicalSheet = framePage('Ficha técnica', [
  DONE,
  { text: 'Imprimir y avisar a la app', message: "'Ficha técnica enviada a la impresora'" },
]);

/** By their address below that of the server. */
export const framePages: Record<string, string> = {
  '/atajos/:page{.+\\.html}': shortcut,
  '/listados/ficha_art/mant.html': technicalSheet,
  '/mants/maeart/escan.html': costingSheet,
  '/pedidos/ped_man_cen/codi.html': centralOrder,
  '/stock/ent_rep/mant.html': replenishment,
};
