import { computed, Directive, effect, input } from '@angular/core';

/** A picture that lies on the server. */
export interface ServerPicture {
  readonly name: string;
  readonly type: 'image/jpeg';
  readonly address: string;
}

/** Shows a picture, of the device or of the server. */
@Directive({ selector: 'img[appPictureOf]', host: { '[src]': 'address()' } })
export class PictureOf {
  readonly appPictureOf = input.required<File | ServerPicture>();

  protected readonly address = computed(() => {
    const picture = this.appPictureOf();
    return picture instanceof File ? URL.createObjectURL(picture) : picture.address;
  });

  constructor() {
    effect((onCleanup) => {
      const address = this.address();
      onCleanup(() => URL.revokeObjectURL(address)); // one of the server is none of these, and stays
    });
  }
}
