import { computed, Directive, effect, input } from '@angular/core';

/** Shows a picture that is on the device. */
@Directive({ selector: 'img[appPictureOf]', host: { '[src]': 'address()' } })
export class PictureOf {
  readonly appPictureOf = input.required<File>();

  protected readonly address = computed(() => URL.createObjectURL(this.appPictureOf()));

  constructor() {
    effect((onCleanup) => {
      const address = this.address();
      onCleanup(() => URL.revokeObjectURL(address));
    });
  }
}
