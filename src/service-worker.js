// The offline worker: Angular's own, which keeps the app's files as ngsw-config.json says. Requests to the
// back office pass it by, so that nothing of them is kept and a lost connection shows as what it is.
self.addEventListener('fetch', (event) => {
  const { method, url } = event.request;
  if (method !== 'GET' || new URL(url).pathname.includes('/api/')) event.stopImmediatePropagation();
});
importScripts('./ngsw-worker.js');
