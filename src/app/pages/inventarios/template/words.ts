/**
 * Builds Spanish messages for counting by template out of plain values; the first one holds its
 * line breaks as markup, so whatever shows it has to render HTML.
 */
export const keptCounts = (articles: number): string =>
  `Este inventario no se cerró correctamente ya que existen datos en este dispositivo. (${articles} artículos pendientes)<br><br>¿Quieres recuperarlos y continuar por dónde lo dejaste?<br><br>Si indica que "NO", se perderá los datos del inventario guardado en el dispostivo y no podrá recuperalo`;

export const notLocked = (reason: string): string =>
  `Error al bloquear el inventario. Salga y vuelva a entrar ${reason}`;

export const codeNotFound = (code: string): string =>
  `No se ha encontrado ningún artículo por el código de barras "${code}"`;
