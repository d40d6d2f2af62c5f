import { DirectScaleOptions } from '../../domain/equipment/direct-scale';
import type { DesktopBridge, Host } from '../bridges';

/** Asks the scale that is wired to this device: one answer for each request. */
export abstract class DirectScaleChannel {
  /** The scale's answer as it comes; the port is opened for it if need be. */
  abstract directCall(operation: 'read', options: DirectScaleOptions): Promise<unknown>;
  /** Gives the port free; that is no failure where there is none. */
  abstract directCall(operation: 'close'): Promise<unknown>;
}

const TIME_OUT = 5000;

export function directScaleChannel({ desktop }: Host): DirectScaleChannel {
  if (desktop) return new DesktopScaleChannel(desktop);
  const missing = 'La conexión directa requiere la aplicación de escritorio Tov Zantivo.';
  return {
    directCall: (operation) =>
      operation === 'close' ? Promise.resolve() : Promise.reject(new Error(missing)),
  };
}

class DesktopScaleChannel implements DirectScaleChannel {
  private directRequestId = 0;

  constructor(private readonly desktop: DesktopBridge) {}

  directCall(operation: 'read' | 'close', options?: DirectScaleOptions): Promise<unknown> {
    const id = ++this.directRequestId;
    let stopListening: (() => void) | undefined;
    let timer: ReturnType<typeof setTimeout> | undefined;
    return new Promise((resolve, reject) => {
      // Every request has a channel of its own: a late answer never reaches a newer one.
      stopListening = this.desktop.on(`zantivo-scale-response-${id}`, (answer) => {
        const { data, error } = answer as { data?: unknown; error?: string };
        if (error) reject(new Error(error));
        else resolve(data);
      });
      timer = setTimeout(() => {
        this.desktop.send('zantivo-scale-close', { id: ++this.directRequestId });
        reject(new Error('Se ha agotado el tiempo de comunicación con la balanza.'));
      }, TIME_OUT);
      this.desktop.send(`zantivo-scale-${operation}`, { id, options });
    }).finally(() => {
      clearTimeout(timer);
      stopListening?.();
    });
  }
}
