/*
 * Lays out waiting productions under the areas of this device, while the page around it decides
 * what stands for each one. That page passes a PendingProductions and a template marked with the
 * directive; the template is stamped once for each production that the search leaves. The groups
 * are computed from the areas, the productions and the search term, so a change of the list or the
 * term redraws them. The first load is up to the page: from here it is only called again after a
 * failure.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  Directive,
  inject,
  input,
  signal,
  TemplateRef,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { SearchField } from '../../../../components/fields/search-field';
import { LoadAgain } from '../../../../components/lists/load-again';
import { TextPipe } from '../../../../components/text.pipe';
import { Produccion } from '../../../../models/produccion';
import { HelperService } from '../../../../services/screen/helper.service';
import { productionsByArea } from './by-area';
import { PendingProductions } from './pending-productions';

interface Context {
  $implicit: Produccion;
}

/** What stands for each production: `<button *appEachProduction="let production">`. */
@Directive({ selector: '[appEachProduction]' })
export class EachProduction {
  /**
   * The star syntax wraps the button in an ng-template, and only there is a TemplateRef to inject;
   * on a plain element the injection fails.
   */
  readonly template = inject<TemplateRef<Context>>(TemplateRef);

  /**
   * Meant for Angular's template type checker, which learns from the return type that the variable
   * after "let" is a Produccion.
   */
  static ngTemplateContextGuard(_: EachProduction, context: unknown): context is Context {
    return !!context;
  }
}

/** Shows them under the areas that were chosen for this device, with a search; the text inside says why there are none. */
@Component({
  selector: 'app-production-areas',
  imports: [IonContent, LoadAgain, NgTemplateOutlet, SearchField, TextPipe],
  template: `
    <ion-content>
      @if (list().productions()) {
        @if (areas().length) {
          <app-search-field placeholder="Buscar producciones" [(term)]="searchTerm" />
        }
        @if (groups().length && !isFound()) {
          <p class="notice">{{ 'NO_PRODUCTIONS_FOUND' | text }}</p>
        }
        @for (group of groups(); track group.area.codigo) {
          <section>
            <h2>{{ group.area.nombre }} ({{ group.total }})</h2>
            @for (production of group.productions; track production.num_prod + '_' + production.num_lin) {
              <ng-container *ngTemplateOutlet="each().template; context: { $implicit: production }" />
            }
          </section>
        } @empty {
          <p class="notice"><ng-content /></p>
        }
      } @else if (list().pageLoad.failed()) {
        <app-load-again (again)="list().load()" />
      }
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    section {
      display: grid;
      gap: var(--gap);
      padding: var(--gap);
    }
    h2 {
      margin: 0;
      font-size: var(--text);
    }
  `,
})
export class ProductionAreas {
  private readonly helper = inject(HelperService);

  readonly list = input.required<PendingProductions>();
  protected readonly each = contentChild.required(EachProduction);

  protected readonly areas = computed(() => this.helper.getSelectedProductionAreas());
  protected readonly searchTerm = signal('');
  /**
   * Areas with nothing pending yield no group, so an empty result means that there is nothing to
   * do, not that the search failed.
   */
  protected readonly groups = computed(() =>
    productionsByArea(this.areas(), this.list().productions() ?? {}, this.searchTerm()),
  );
  /**
   * If false while there are groups, the search has hidden everything: an area with 4 productions
   * then keeps its heading with "(4)" under the notice.
   */
  protected readonly isFound = computed(() => this.groups().some(({ productions }) => productions.length));
}
