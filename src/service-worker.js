// The offline worker: Angular's own, which keeps the app's files as ngsw-config.json says.
importScripts('./ngsw-worker.js');
