import { Location, LocationStrategy } from '@angular/common';
import { inject, Injectable } from '@angular/core';

/**
 * Some pages' addresses end in an empty segment, such as "/inventories/". The framework cuts it off when it
 * reads an address back, after a reload or on the way back, and would then find no page.
 */
@Injectable()
export class ExactLocation extends Location {
  constructor() {
    super(inject(LocationStrategy));
  }

  override normalize(url: string): string {
    const address = super.normalize(url);
    const endsEmpty = /^[^?#]*\/(?:[?#]|$)/.test(url);
    return endsEmpty ? address.replace(/^[^?#]+/, '$&/') : address;
  }
}
