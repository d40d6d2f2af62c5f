import { afterNextRender, effect, inject, Injector, Signal, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** What has just been tapped stays under the finger, though a change makes rows above it grow. */
export function focusInPlace(change: () => unknown, content: Signal<IonContent | undefined>): void {
  const injector = inject(Injector);
  effect(() => {
    change();
    const focused = document.activeElement;
    if (!focused?.closest('ion-content')) return;
    const top = () => focused.getBoundingClientRect().top;
    const before = top();
    const scroll = async () => {
      const area = await untracked(content)?.getScrollElement();
      if (document.activeElement === focused) area?.scrollBy(0, top() - before);
    };
    untracked(() => afterNextRender(() => void scroll(), { injector }));
  });
}
