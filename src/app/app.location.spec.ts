import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { expect, it } from 'vitest';

import { ExactLocation } from './app.location';

@Component({ template: '' })
class Page {}

it.each([
  ['/inventories/', '/inventories/'],
  ['/inventories/?page=2', '/inventories/?page=2'],
  ['/menu', '/menu'],
  ['/', ''],
])('reads %s back as %s', async (address, readBack) => {
  const paths = ['menu', 'inventories', 'inventories/', ''];
  TestBed.configureTestingModule({
    providers: [
      provideRouter(paths.map((path) => ({ path, pathMatch: 'full', component: Page }))),
      { provide: Location, useClass: ExactLocation },
    ],
  });
  await TestBed.inject(Router).navigateByUrl(address);
  expect(TestBed.inject(Location).path()).toBe(readBack);
});
