import { inject, Injectable } from '@angular/core';

import { encodeForPrinter } from '../../domain/equipment/printer-encoding';
import { RawPrinter } from '../../platform/equipment/raw-printer';

/** Sends labels to printers by their network address. */
@Injectable({ providedIn: 'root' })
export class TcpService {
  private readonly printer = inject(RawPrinter);

  /** Resolves when the printer has taken the label; fails with the text to show. */
  async sendRaw(address: string, data: string, encoding: string): Promise<void> {
    await this.printer.print(address, encodeForPrinter(data, encoding));
  }
}
