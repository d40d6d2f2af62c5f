import type { Restaurante } from './centro';

/** A user record of the back office. */
export interface Usuario {
  codigo: string;
  nombre: string;
  empresa: string;
  restaurante: string;
  tipo_usuario: string;
  /** Its name. */
  desc_tipo_usario?: string;
  /** Authorisation level: who may see costs and change prices. */
  autorizacion?: string;
  /** What a new purchase order shows: "C" costs, a number above 0 retail prices, anything else neither. */
  ver_precios_pedidos_tov_zantivo?: string;
  /** "N" takes away the choice of articles by text search. */
  permitir_buscar_articulo_lupa?: string;
  /** "N" keeps the user out of the configuration wizard. */
  tov_zantivo_permitir_acceder_configuracion?: string;
  /** "S": records of an audit task that are complete may be changed. */
  tov_zantivo_permitir_modificar_checklist?: string;
  /** "S": whoever handles orders in the user's name gives the user's password. */
  tov_zantivo_pedir_password_pedidos?: string;
  /** "P": whoever does the user's tasks of the day gives the user's password. */
  tov_audit_mostrar_en_tareas_de_hoy?: string;
  /** The types of users whose tasks the user may do. */
  tov_audit_tipos_usuario_permitidos?: readonly TipoUsuario[] | null;
  /** The SHA-1 digest of the password; only with users to choose from, and never kept. */
  encoded_password?: string;
}

/** What kind of work a user does: each has tasks of its own. */
export interface TipoUsuario {
  codigo: string;
  nombre: string;
}

/** One menu option that a user may open; with a `url` it is also a shortcut to a back-office page. */
export interface Permission {
  idOpcionMenu: string;
  url?: string | null;
  icono?: string | null;
  nombre_opcion?: string;
}

/** The reply of the API login, with what the app adds to it. */
export interface Auth {
  token?: string;
  read?: boolean;
  create?: boolean;
  /** True while the user is logged in. */
  auth?: boolean;
  permissions?: Permission[];
}

/** The person logged in on this device. */
export interface User {
  nombre: string;
  /** Held in memory; on the device it lives only in the protected store. */
  password: string;
  auth: Auth;
  shortcuts: Permission[];
  data: Partial<Usuario>;
  /** Where the user may work. */
  restaurantes: Restaurante[];
  /** The user's own restaurant: there they work when the device stands in none of theirs. */
  home?: Restaurante;
  /** True while the configuration wizard is open: requests then carry the device's key, not the user's token. */
  disabled: boolean;
}

export const emptyUser = (): User => ({
  nombre: '',
  password: '',
  auth: {},
  shortcuts: [],
  data: {},
  restaurantes: [],
  disabled: false,
});
