/*
 * Drives EventsService with a faked server and navigation. Requests that make no sense must throw
 * at once, before the server is asked anything. A valid one must fetch the article and open the
 * production page with the completed record in its address.
 */
import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { Duty } from '../../../services/centre/duty';
import { ApiService } from '../../../services/server/api.service';
import { EventsService, PageEvent } from './events.service';

const PAGE = '/produccion/etiquetas-peso-articulo';
/**
 * A valid request by default, so that each row spoils just one thing.
 */
const move = (parameters?: PageEvent['parameters'], destination = PAGE): PageEvent => ({
  action: 'MOVE',
  destination,
  parameters,
});

describe('EventsService', () => {
  let events: EventsService;
  // Shared by all tests, hence the reset before each.
  const api = { get: vi.fn() };
  const nav = { navigateForward: vi.fn() };

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: api },
        { provide: NavController, useValue: nav },
        { provide: Duty, useValue: { empresa_default: '1', restaurante_default: '2' } },
      ],
    });
    events = TestBed.inject(EventsService);
  });

  // The rows follow the order of the checks, each passing those of the rows above. The texts may
  // be shorter than the real messages, as toThrow looks for a part.
  it.each<[string, PageEvent]>([
    ['No se ha informado el parámetro "action"', {}],
    ['No se ha informado el parámetro "destination"', { action: 'AVISO' }],
    ['Se ha indicado una ruta no contemplada', move({ articulo: 25 }, '/menu')],
    ['No se ha recibido parámetros necesarios', move()],
    ['No se ha recibido datos del artículo', move({ articulo: null })],
    ['No se ha recibido un código válido del artículo. (0)', move({ articulo: 0 })],
    ['No se ha recibido un código válido del artículo. (-3)', move({ articulo: -3 })],
    ['No se ha recibido un código válido del artículo. (12a)', move({ articulo: '12a' })],
  ])('%s', (message, event) => {
    expect(() => events.processEvent(event)).toThrow(message);
    expect(api.get).not.toHaveBeenCalled();
  });

  it('opens the production of an article with the record that the page needs', async () => {
    api.get.mockResolvedValue([{ codigo: '25', empresa: '1', desc_corta: 'Croquetas 1/2' }]);
    events.processEvent(move({ articulo: '25' }));
    // processEvent returns nothing to await, so the test waits for the navigation itself.
    await vi.waitFor(() => expect(nav.navigateForward).toHaveBeenCalled());
    const [page, article] = nav.navigateForward.mock.calls[0]?.[0] as string[];
    expect(page).toBe(PAGE);
    // The server's fields are kept; idArticulo is the code asked for, idRestaurante comes from
    // Duty and idEmpresa from the article.
    expect(JSON.parse(article ?? '')).toEqual({
      codigo: '25',
      empresa: '1',
      desc_corta: 'Croquetas 1/2',
      idArticulo: '25',
      idRestaurante: '2',
      idEmpresa: '1',
    });
    // The code arrives as the text '25' and goes into the condition as a number.
    expect(api.get).toHaveBeenCalledWith(
      'api/ElementoGestion/Articulo/1',
      expect.objectContaining({ where: 'maeart.codigo = 25', solo_alta: false }),
    );
  });
});
