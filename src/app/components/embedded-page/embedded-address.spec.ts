import { expect, it } from 'vitest';

import { embeddedAddress, messageText } from './embedded-address';

it.each([
  ['/atajos/a.html', 'https://cocina/Marbelo', 'https://cocina/Marbelo/atajos/a.html?'],
  ['/atajos/a.html', 'cocina/Marbelo', 'http://cocina/Marbelo/atajos/a.html?'],
  ['https://cocina/a.html?modo=1', 'https://cocina/Marbelo', 'https://cocina/a.html?modo=1&'],
  ['/atajos/a.html', 'https://cocina/', 'https://cocina//atajos/a.html?'],
  ['', 'http://cocina/Marbelo', 'http://cocina/Marbelo?'],
])('the page %j of the server %j opens at %s', (page, server, address) => {
  const query = { almacen: 'a&b=#+ c', cliente: undefined };
  expect(embeddedAddress(page, server, query, { nombre: 'Ana', password: '100%' })).toBe(
    `${address}almacen=a%26b%3D%23%2B%20c&cliente=&in_tov_zantivo=true&nombre_usuario=Ana&password_usuario=100%25`,
  );
});

it.each([
  ['/atajos/a.html', 'https://cocina/Marbelo', true],
  ['https://cocina/otra/a.html', 'https://cocina/Marbelo', true],
  ['HTTPS://Cocina:443/a.html?modo=1', 'https://cocina/Marbelo', true],
  ['http://cocina/a.html', 'cocina/Marbelo', true],
  ['https://central/a.html', 'https://cocina/Marbelo', false],
  ['http://cocina/a.html', 'https://cocina/Marbelo', false],
  ['https://cocina:8443/a.html', 'https://cocina/Marbelo', false],
  ['https://cocina@central/a.html', 'https://cocina/Marbelo', false],
  ['https://cocina.central/a.html', 'https://cocina/Marbelo', false],
  ['https://central/https://cocina/Marbelo', 'https://cocina/Marbelo', false],
  ['@central/a.html', 'https://cocina', false],
  ['.central/a.html', 'https://cocina', false],
])('the page %j of the server %j learns who is logged in: %s', (page, server, learns) => {
  const address = embeddedAddress(page, server, {}, { nombre: 'Ana', password: 'secreto' });
  expect(address.endsWith('in_tov_zantivo=true&nombre_usuario=Ana&password_usuario=secreto')).toBe(learns);
  expect(/Ana|secreto/.test(address)).toBe(learns);
});

it.each([
  ['Guardado', 'Guardado'],
  [{ mesa: 12, aviso: { texto: 'sin gluten', hora: null } }, 'mesa: 12\ntexto: sin gluten\nhora: null'],
])('the message %j reads %j', (data, text) => {
  expect(messageText(data)).toBe(text);
});
