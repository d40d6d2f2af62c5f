import { HttpContextToken } from '@angular/common/http';

import { DeviceConfig } from '../../models/centro';

/** Where a request goes, and by what the server there knows who asks. */
export interface Sender {
  address: string;
  apiKey: string;
  device: DeviceConfig;
  /** The login of the person; none where the device asks for itself. */
  token?: string;
}

/** Set for a request that isn't sent by who works here now: no login is renewed for it. */
export const SENDER = new HttpContextToken<Sender | undefined>(() => undefined);
