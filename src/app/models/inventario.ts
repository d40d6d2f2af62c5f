/** Load state of an inventory, in its field `cargado_en_mip`. */
export const MipCarga = {
  NORMAL: 'S',
  ONLINE: 'O',
  NO: 'N',
  MULTIPLES_AGENTES: 'M',
} as const;
export type MipCarga = (typeof MipCarga)[keyof typeof MipCarga];
