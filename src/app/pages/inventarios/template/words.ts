export const keptCounts = (articles: number): string =>
  `Este inventario no se cerró correctamente ya que existen datos en este dispositivo. (${articles} artículos pendientes)<br><br>¿Quieres recuperarlos y continuar por dónde lo dejaste?<br><br>Si indica que "NO", se perderá los datos del inventario guardado en el dispostivo y no podrá recuperalo`;

export const OTHER_COUNTS_WAIT =
  'Se ha detectado que el inventario seleccionado tiene datos grabados en este dispositivo desde la opción de "Inventarios".<br>Antes de poder acceder al inventario por plantilla deberá enviar los datos desde la opción indicada.';

export const notLocked = (reason: string): string =>
  `Error al bloquear el inventario. Salga y vuelva a entrar ${reason}`;

export const codeNotFound = (code: string): string =>
  `No se ha encontrado ningún artículo por el código de barras "${code}"`;

export const SAVED = 'Inventario guardado';

export const staysHere = (reason: string): string =>
  `${reason}<br><br>Lo contado queda guardado en este dispositivo: al volver a abrir el inventario podrá recuperarlo y enviarlo.`;

export const isLost = (reason: string): string =>
  `${reason}<br><br>Lo contado tampoco se ha podido guardar en este dispositivo: si sale, se perderá.`;
