import type { RestaurantGroup } from '../data/group.ts';

/**
 * Makes a company 2, where codes of company 1 stand for other articles: 28 is no tomato sauce there. Its user is `brasa`,
 * who works there on whatever device.
 */
export function addCompany(data: RestaurantGroup): void {
  const own = { empresa: '2' };
  const article = (codigo: string, desc_corta: string) => ({
    ...data.articles.find((one) => one.codigo === codigo)!,
    ...{ ...own, desc_corta, desc_front: desc_corta, desc_larga: desc_corta },
  });
  const [restaurant, warehouse, line] = [data.restaurants[0]!, data.warehouses[0]!, data.recipes[0]!];
  const [demo] = data.accounts;

  data.restaurants.push({ ...restaurant, ...own, codigo: '21', nombre: 'Asador La Brasa' });
  data.warehouses.push({
    ...warehouse,
    ...own,
    restaurante: '21',
    almacen: '21',
    nombre: 'Cámara del asador',
  });
  data.accounts.push({
    ...demo!,
    usuario: { ...demo!.usuario, ...own, restaurante: '21', codigo: '21', nombre: 'brasa' },
    ...{ password: 'brasa', restaurantes: ['21'] },
  });
  data.families.push(...data.families.map((family) => ({ ...family, ...own })));
  data.articles.push(
    article('28', 'Chimichurri'),
    article('21', 'Chuletón a la brasa'),
    article('60', 'Sebo de vaca'),
  );
  data.recipes.push({ ...line, ...own, articulo: '28', art_asociado: '60' });
}
