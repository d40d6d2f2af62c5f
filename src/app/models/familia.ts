/** A family of articles with its subfamilies, as the catalogue lists it. */
export interface Familia {
  codigo: string;
  familia: string;
  subfamilias: Subfamilia[];
}

export interface Subfamilia {
  codigo: string;
  subfamilia: string;
  articles_count: string;
}
