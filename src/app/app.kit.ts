import { EnvironmentProviders, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import { AngularDelegate, ConfigToken, provideComponentInputBinding } from '@ionic/angular/common';
import { ModalController } from '@ionic/angular/modal-controller';
import { initialize, IonicConfig } from '@ionic/core/components';

type KitConfig = IonicConfig & { useSetInputAPI?: boolean };

/**
 * Sets the kit up without popovers. Its own provider has them, and the first screen would wait for their code; a page
 * that opens one provides the controller itself.
 */
export function provideKit(config: KitConfig): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideAppInitializer(() => {
      document.documentElement.classList.add('ion-ce'); // or the kit hides its elements for good
      initialize(config);
      document.addEventListener('focusin', forgetEarlierFocus);
    }),
    provideComponentInputBinding(),
    { provide: ConfigToken, useValue: config },
    AngularDelegate,
    ModalController,
  ]);
}

/**
 * The kit marks what had the focus on a page that is left, and gives it back there. It takes neither the mark away, so that
 * a long list would return to what was opened first, nor the `tabindex` that keeps the Tab key from it.
 */
function forgetEarlierFocus({ target }: FocusEvent): void {
  const page = (target as Element).closest('.ion-page');
  for (const marked of page?.querySelectorAll('[ion-last-focus]') ?? []) {
    marked.removeAttribute('ion-last-focus');
    if (!marked.matches('h1')) marked.removeAttribute('tabindex'); // without one a title can't have the focus
  }
}
