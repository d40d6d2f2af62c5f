/*
 * Pins how a page's address is put together and how its messages are turned into text.
 */
import { expect, it } from 'vitest';

import { embeddedAddress, messageText } from './embedded-page';

it.each([
  ['/atajos/a.html', 'https://cocina/Marbelo', 'https://cocina/Marbelo/atajos/a.html?'],
  ['/atajos/a.html', 'cocina/Marbelo', 'http://cocina/Marbelo/atajos/a.html?'],
  ['https://central/a.html?modo=1', 'cocina/Marbelo', 'https://central/a.html?modo=1&'],
  ['', 'http://cocina/Marbelo', 'http://cocina/Marbelo?'],
])('the page %j of the server %j opens at %s', (page, server, address) => {
  // The space, &, =, # and + would break up the query if they weren't encoded.
  const query = { nombre_usuario: 'Ana Gil', password_usuario: 'a&b=#+' };
  expect(embeddedAddress(page, server, query)).toBe(
    `${address}nombre_usuario=Ana%20Gil&password_usuario=a%26b%3D%23%2B`,
  );
});

// A nested object adds its own lines without its name, so "aviso" doesn't appear; null is written
// out.
it.each([
  ['Guardado', 'Guardado'],
  [{ mesa: 12, aviso: { texto: 'sin gluten', hora: null } }, 'mesa: 12\ntexto: sin gluten\nhora: null'],
])('the message %j reads %j', (data, text) => {
  expect(messageText(data)).toBe(text);
});
