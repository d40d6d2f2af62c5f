/** What this page says in Spanish only, as the people of the back office know it. */
export const KEPT = 'Artículos guardados en el dispositivo';
export const SENDING = 'Enviando códigos ean...';
