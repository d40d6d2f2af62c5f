/** The shell's own page, for the time in which the app isn't there. It comes from nowhere, so it always loads. */
const page = (body: string) =>
  `data:text/html;charset=utf-8,${encodeURIComponent(`<!doctype html>
<html lang="es">
  <meta name="google" content="notranslate" />
  <meta name="viewport" content="width=device-width" />
  <title>Zantivo</title>
  <style>
    body {
      align-content: center;
      background: #17343f;
      color: #fff;
      font: 1.5rem/1.5 system-ui, sans-serif;
      margin: 0 auto;
      max-width: 36rem;
      min-height: 100vh;
      padding: 0 2rem;
      box-sizing: border-box;
    }
    a {
      background: #fff;
      border-radius: 0.5rem;
      color: #17343f;
      display: block;
      line-height: 4.5rem;
      text-align: center;
      text-decoration: none;
    }
  </style>
  <body>${body}</body>
</html>`)}`;

/**
 * Built once, as it depends on no address; openWindow hands it to the browser as the page to start
 * with.
 */
export const startingPage = page('<p role="status">Iniciando aplicación</p>');

export const waitingPage = (address: string) =>
  page(`<h1>No hay conexión con el servidor</h1>
    <p role="status">No responde ${new URL(address).host}. La aplicación se abrirá en cuanto responda.</p>
    <a href="${address.replaceAll('"', '%22')}">Reintentar ahora</a>`);
