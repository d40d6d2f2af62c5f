import { Component, computed, inject } from '@angular/core';

import { Overlays } from '../services/overlays';

/** Covers the screen while work is under way; it shows itself only when the work takes a moment. */
@Component({
  selector: 'app-busy',
  template: `
    @if (message() !== undefined) {
      <div class="cover" role="status">
        <p class="box"><span class="wheel"></span>{{ message() }}</p>
      </div>
    }
  `,
  styleUrl: './busy.scss',
})
export class Busy {
  private readonly overlays = inject(Overlays);
  protected readonly message = computed(() => this.overlays.underWay().at(-1)?.message);
}
