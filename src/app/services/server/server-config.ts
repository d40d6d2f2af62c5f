import { Injectable } from '@angular/core';

/** Where requests go and the key they carry, as in force now: also while a new address is being tried. */
@Injectable({ providedIn: 'root' })
export class ServerConfig {
  serverBaseUrl = '';
  apiKey = '';
}
