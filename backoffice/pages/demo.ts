/** Ties the browser to the demo restaurant as the app itself would have stored it, and opens the app. */
export const demoPage = `<!doctype html>
<html lang="es">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Demostración</title>
    <link rel="icon" href="data:," />
    <style>
      body { color-scheme: light dark; font: 1.25rem system-ui, sans-serif; padding: 2rem; }
    </style>
  </head>
  <body>
    <p role="status">Preparando la demostración…</p>
    <script type="module">
      // /demo?user=cocina logs in another of the demo's users; each has the name as password.
      const user = new URLSearchParams(location.search).get('user') ?? 'demo';
      const entries = {
        _settings_tovzantivo: {
          api_server_url: location.origin + '/Marbelo',
          device_config: { token_config: 'DEMO' },
        },
        user: {
          nombre: user,
          password: user,
          auth: {},
          shortcuts: [],
          data: {},
          restaurantes: [],
          disabled: false,
        },
      };
      const fail = (event) => {
        document.querySelector('p').textContent = 'No se ha podido preparar: ' + event.target.error?.message;
      };

      const request = indexedDB.open('zantivo', 1);
      request.onupgradeneeded = () => request.result.createObjectStore('entries');
      request.onerror = fail;
      request.onsuccess = () => {
        const writing = request.result.transaction('entries', 'readwrite');
        for (const [key, value] of Object.entries(entries)) writing.objectStore('entries').put(value, key);
        writing.onabort = fail;
        writing.oncomplete = () => location.replace('/');
      };
    </script>
  </body>
</html>
`;
