/** A back-office page as the app embeds it: shows what it was given and sends messages back. */
export const shortcutPage = `<!doctype html>
<html lang="es">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Atajo</title>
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
    <h1>Página de la oficina</h1>
    <button id="label">Etiquetar croquetas de jamón</button>
    <button id="notice">Avisar a la app</button>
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

      // Nobody but the page around this one may read the message.
      const around = location.ancestorOrigins?.[0] ?? new URL(document.referrer || location.href).origin;
      const send = (message) => () => window.parent.postMessage(message, around);
      document.querySelector('#label').onclick = send({
        action: 'MOVE',
        destination: '/produccion/etiquetas-peso-articulo',
        parameters: { articulo: 25 },
      });
      document.querySelector('#notice').onclick = send({
        action: 'AVISO',
        destination: '/menu',
        parameters: { texto: 'Mesa 12: sin gluten' },
      });
    </script>
  </body>
</html>
`;
