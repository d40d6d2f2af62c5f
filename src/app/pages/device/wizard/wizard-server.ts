import { inject, Injectable } from '@angular/core';

import { isSameServer } from '../../../domain/server/server-address';
import { Duty } from '../../../services/centre/duty';
import { ApiService } from '../../../services/server/api.service';
import { WizardForm } from './wizard-form';

/** The server that the form names, saved or not. */
@Injectable()
export class WizardServer {
  private readonly api = inject(ApiService);
  private readonly duty = inject(Duty);

  /** It is asked in the name of the device alone. */
  of({ api_server_url: address, api_key: apiKey, configToken }: WizardForm): ApiService {
    // The device's own addresses for some paths are those of its server.
    const device = this.isOwn(address) ? this.duty.inForce().device : { token_config: configToken };
    return this.api.as({ address, apiKey, device, token: undefined });
  }

  /** Whether an address leads to the server of this device. */
  isOwn(address: string): boolean {
    return isSameServer(address, this.duty.inForce().server.address);
  }
}
