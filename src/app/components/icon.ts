import { Component, computed, input, signal } from '@angular/core';

/** Where the sprite is: in its file, until the page holds it. */
const SPRITE = signal('assets/icons.svg#');

/** Takes the icons into the page: those that are first drawn without a network would stay blank, its own sign too. */
export async function keepIcons(): Promise<void> {
  const reply = await fetch('assets/icons.svg');
  const file = new DOMParser().parseFromString(await reply.text(), 'image/svg+xml');
  const sprite = document.importNode(file.documentElement, true);
  if (!reply.ok || !sprite.querySelector('symbol')) throw new Error('The icons did not come.');
  for (const symbol of sprite.children) symbol.id = `icon-${symbol.id}`;
  sprite.style.display = 'none';
  document.body.append(sprite);
  SPRITE.set('#icon-');
}

/** An icon of the app's sprite, in the colour of the text around it. Its meaning is said by the text beside it. */
@Component({
  selector: 'app-icon',
  template: `<svg aria-hidden="true"><use [attr.href]="href()"></use></svg>`,
  styles: `
    :host {
      display: inline-flex;
      inline-size: 1.5em;
      block-size: 1.5em;
      flex: none;
    }
    svg {
      inline-size: 100%;
      block-size: 100%;
      fill: currentColor;
    }
  `,
})
export class Icon {
  readonly name = input.required<string>();
  protected readonly href = computed(() => SPRITE() + this.name().replace(/\.svg$/, ''));
}
