import { Component, computed, inject, input, output, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { SearchField } from '../../../../components/fields/search-field';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { ArticleNamePipe } from '../../../../components/pipes/article-name.pipe';
import { DayPipe } from '../../../../components/pipes/day.pipe';
import { TextPipe } from '../../../../components/text.pipe';
import { articleCode } from '../../../../domain/articles/article-name';
import { filterRecords } from '../../../../domain/formats';
import { heldScaleText, isBeingWeighed, orderNumber, shownLot } from '../../../../domain/production';
import { productionsQuery, purposeOf } from '../../../../domain/purposes';
import { Produccion } from '../../../../models/produccion';
import { SETTING } from '../../../../models/settings';
import { QueryParams } from '../../../../services/server/api.service';
import { SettingsService } from '../../../../services/settings.service';
import { ProduccionService } from '../../produccion.service';
import { isWhole } from '../production-areas/by-area';
import { Mark, ProductionCard } from '../production-card/production-card';

/** The productions of the chosen employee for one purpose: those that the choice of the employee has counted. */
export class EmployeeProductions {
  private readonly nav = inject(NavController);
  private readonly producciones = inject(ProduccionService);
  private readonly settings = inject(SettingsService);

  /** None until they have arrived. */
  readonly productions = signal<readonly Produccion[] | undefined>(undefined);
  readonly pageLoad = new PageLoad();

  constructor(
    /** As the address of the employee selection names it. */
    private readonly purpose: string,
    /** What the server is to tell besides. */
    private readonly flags: QueryParams,
  ) {}

  /** Each time the page is entered: what has been done meanwhile shows. */
  async load(): Promise<void> {
    const employee = this.settings.value(SETTING.EMPLOYEE);
    if (!employee) {
      await this.nav.navigateRoot(['/employee-selection', this.purpose], { replaceUrl: true });
      return;
    }
    const query = { ...productionsQuery([employee], purposeOf(this.purpose)), ...this.flags };
    const productions = await this.pageLoad.run('LOADING_PRODUCTIONS', () => this.producciones.lista(query));
    this.productions.set(productions.filter(isWhole));
  }
}

/** Shows them, to search and to tap. */
@Component({
  selector: 'app-employee-productions',
  imports: [ArticleNamePipe, DayPipe, IonContent, LoadAgain, ProductionCard, SearchField, TextPipe],
  templateUrl: './employee-productions.html',
  styleUrl: './employee-productions.scss',
})
export class EmployeeProductionsList {
  readonly list = input.required<EmployeeProductions>();
  /** What to know of a production before it is tapped. */
  readonly marks = input<(production: Produccion) => Mark[]>(() => []);
  readonly choose = output<Produccion>();

  protected readonly searchTerm = signal('');
  protected readonly found = computed(() =>
    filterRecords(this.list().productions() ?? [], this.searchTerm().trim()),
  );
  protected readonly articleCode = articleCode;
  protected readonly heldScaleText = heldScaleText;
  protected readonly isBeingWeighed = isBeingWeighed;
  protected readonly orderNumber = orderNumber;
  protected readonly shownLot = shownLot;
}
