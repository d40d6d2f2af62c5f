import { TextKey } from '../../../models/texts';

/** What the back office shows of an article on a page of its own. */
export interface Sheet {
  title: TextKey;
  /** The menu option that opens it. */
  option: string;
  /** The address where its article is chosen, which is also the picker's name for the sheet. */
  list: 'escandallos' | 'fichas-tecnicas';
  /** The address of the sheet itself, before its article. */
  address: string;
  /** The page of the back office, and what that calls the article. */
  page: string;
  article: 'articulo' | 'codigo';
  /** Also who searches nowhere else may search for its article. */
  isSearchedByAll: boolean;
}

export const ESCANDALLO: Sheet = {
  title: 'SCANDAL',
  option: 'ESCANDALLOS',
  list: 'escandallos',
  address: 'do-escandallo',
  page: '/mants/maeart/escan.html',
  article: 'articulo',
  isSearchedByAll: false,
};

export const FICHA_TECNICA: Sheet = {
  title: 'DATA_SHEET',
  option: 'FICHA_TECNICA',
  list: 'fichas-tecnicas',
  address: 'show-ficha-tecnica',
  page: '/listados/ficha_art/mant.html',
  article: 'codigo',
  isSearchedByAll: true,
};
