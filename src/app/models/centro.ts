/** A restaurant or business centre. */
export interface Restaurante {
  codigo: string;
  empresa: string;
  nombre: string;
  /** Code of its default warehouse; "0" or empty when it has none. */
  almacen_defecto_zantivo?: string;
}

/** The codes of a restaurant and its company, by which requests name where people work. */
export interface Centre {
  empresa: string;
  restaurante: string;
}

export interface Almacen {
  almacen: string;
  nombre?: string;
  /** "B" once it has been withdrawn. */
  situacion?: string;
  idMacrogruposProduccion?: string;
}

/** A restaurant's warehouse as the back office gave it for a choice: "-" for the default one, or a bare code. */
export interface FoundWarehouse extends Centre {
  choice: string;
  almacen: Almacen;
}

/** The device's own record in the back office; empty until the device is tied to it. */
export interface DeviceConfig {
  token_config?: string;
  api_key?: string;
  empresa?: string;
  restaurante?: string;
  codigo?: string;
  nombre?: string;
  /** JSON text of a list of {@link Endpoint}. */
  endpoints?: string | null;
}

/** Paths that begin with `endpoint` are served by another address. */
export interface Endpoint {
  endpoint: string;
  url: string;
}

export interface AreasProduccion {
  codigo: string;
  nombre: string;
}

export interface Zona {
  codigo: string;
  nombre: string;
}

export interface TipoMerma {
  empresa?: string;
  codigo: string;
  nombre?: string;
}

export interface Impresoras {
  empresa?: string;
  restaurante?: string;
  codigo: string;
  nombre: string;
  situacion?: string;
  TipoImpresora: string;
  conexion_impresora_producccion: string;
}

export interface Balanza {
  empresa: string;
  restaurante: string;
  codigo: string;
  nombre: string;
  clase?: string;
  /** 0 for a scale that is wired to the device itself. */
  tpv_balanza?: string | number;
  puerto_serie?: string;
  puerto?: string;
}
