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
    }),
    provideComponentInputBinding(),
    { provide: ConfigToken, useValue: config },
    AngularDelegate,
    ModalController,
  ]);
}
