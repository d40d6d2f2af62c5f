import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  OnInit,
  signal,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { AmountEntry } from '../../../components/fields/amount-entry';
import { LotField } from '../../../components/fields/lot-field';
import { OptionList } from '../../../components/fields/option-list';
import { AcceptFooter } from '../../../components/frame/accept-footer';
import { PageHeader } from '../../../components/frame/page-header';
import { WorkPlace } from '../../../components/frame/work-place';
import { KeyboardComponent } from '../../../components/keyboard/keyboard.component';
import { QuantityFormatPipe } from '../../../components/pipes/quantity-format.pipe';
import { TextPipe } from '../../../components/text.pipe';
import { asksMeasurement } from '../../../domain/articles/article-state';
import { formatTyped } from '../../../domain/formats';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { keyOf } from '../../../domain/production';
import { numberOrZero } from '../../../domain/rounding';
import { PickerPopover } from '../../../modal/picker/picker.popover';
import { ArticuloEtiquetado, EstadoArticulo } from '../../../models/articulo';
import { SETTING } from '../../../models/settings';
import { Duty } from '../../../services/centre/duty';
import { Dialog, DialogFrame } from '../../../services/screen/dialog';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { isOutage } from '../../../services/server/api-error';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import {
  availableOf,
  ChangeField,
  ChangeProblem,
  isInState,
  isState,
  labelCount,
  problemOf,
  StatusChange,
} from './status-change';
import { ChangedArticle, ProductionInState, StatusChangeService } from './status-change.service';
import { StatusChanges } from './status-changes';

/** Which lot of an article goes over to which state, and how much of it. */
@Component({
  selector: 'app-status-change-modal',
  imports: [
    AcceptFooter,
    AmountEntry,
    IonContent,
    KeyboardComponent,
    LotField,
    OptionList,
    PageHeader,
    QuantityFormatPipe,
    TextPipe,
    WorkPlace,
  ],
  templateUrl: './status-change.modal.html',
  styleUrls: ['../../../components/fields/line-sheet.scss', './status-change.modal.scss'],
})
export class StatusChangeModalPage extends Dialog implements HoldsWork, OnInit {
  static readonly frame: DialogFrame = { label: 'STATUS-CHANGE', cssClass: 'modal-fullscreen95' };

  private readonly changes = inject(StatusChanges);
  private readonly destroyed = inject(DestroyRef);
  private readonly dialog = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly helper = inject(HelperService);
  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);
  private readonly requests = inject(StatusChangeService);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly duty = inject(Duty);

  readonly article = input.required<ArticuloEtiquetado>();
  /** The same in the warehouse where its productions are looked for. */
  readonly goods = input.required<ChangedArticle>();
  readonly estados = input.required<readonly EstadoArticulo[]>();
  /** That of the lot with which the article was found. */
  readonly production = input<ProductionInState | undefined>();

  protected readonly lote = signal('');
  protected readonly cantidad = signal(0);
  /** Null while its field is empty. */
  protected readonly etiquetas = signal<number | null>(1);
  protected readonly estado = signal<EstadoArticulo | undefined>(undefined);
  /** What is measured of one state says nothing of another. */
  protected readonly medicion = linkedSignal<EstadoArticulo | undefined, number | null>({
    source: this.estado,
    computation: () => null,
  });

  /** The production that was found last. */
  protected readonly found = signal<ProductionInState | undefined>(undefined);
  /** The same while its lot is the one that stands there. */
  protected readonly current = computed(() => {
    const found = this.found();
    return found?.lote === this.lote().trim() ? found : undefined;
  });
  /** A lot stands there whose production is still to be found. */
  private readonly isLotTyped = computed(() => !!this.lote().trim() && !this.current());
  protected readonly available = computed(() => availableOf(this.current() ?? {}));
  protected readonly origin = computed(() => {
    const name = this.current()?.name_restaurante_produccion;
    return name === this.duty.desc_restaurante ? undefined : name;
  });
  /** What it is in already is nothing to choose. */
  protected readonly choices = computed(() =>
    this.estados().filter((estado) => !isState(estado, this.current()?.estado_articulo)),
  );

  protected readonly asksMeasurement = asksMeasurement;
  protected readonly signOf = (choice: EstadoArticulo): string | undefined =>
    choice === this.estado() ? 'check' : asksMeasurement(choice) ? 'edit' : undefined;

  ngOnInit(): void {
    const production = this.production();
    if (production) this.take(production);
  }

  protected readonly tidyQuantity = (typed: string): string => String(numberOrZero(typed));
  protected readonly tidyLabels = (typed: string): string => String(labelCount(Number(typed)));

  /** Its field lies below the states, maybe out of sight: a tap on the chosen one leads there too. */
  protected askForMeasurement(): void {
    if (asksMeasurement(this.estado())) this.askFor('medicion');
  }

  protected readonly findLot = oneAtATime(async () => {
    if (this.lote().trim()) await this.takeTyped();
  });

  protected readonly getLastProductions = oneAtATime(async () => {
    const lote = this.lote().trim();
    const productions = await this.overlays.loading('LOOKING_BY_LOT', () =>
      this.requests.ultimas(this.goods(), lote),
    );
    if (this.destroyed.destroyed) return;
    const chosen = await this.overlays.open(PickerPopover, { productions, lote });
    const production = productions.find((one) => one === chosen);
    if (!production) return;
    const found = await this.overlays.loading('LOADING_DATA', () =>
      this.requests.inState(this.goods(), production, this.estados()),
    );
    this.take(found);
  });

  /** More than there is becomes nothing, which the person confirms having read. */
  protected readonly validateParcialQty = oneAtATime(async () => {
    if (!this.isTooMuch()) return;
    const available = [formatTyped(this.available()), this.article().desc_umb].filter(Boolean).join(' ');
    await this.overlays.tell(this.texts.get('NO_MORE_QUANTITY_THAN_STOCK') + available, 'Vale');
    this.cantidad.set(0);
    this.askFor('cantidad');
  });

  protected readonly saveStatus = oneAtATime(async () => {
    if (this.isLotTyped() && !(await this.takeTyped())) return;
    if (this.isTooMuch()) return this.validateParcialQty();
    const change: StatusChange = {
      lote: this.lote().trim(),
      estado: this.estado(),
      cantidad: this.cantidad(),
      medicion: this.medicion(),
      etiquetas: labelCount(this.etiquetas()),
    };
    const problem = problemOf(change, !!this.settings.value(SETTING.FORCE_QUANTITY_STATUS_CHANGE));
    if (problem) this.refuse(problem);
    else await this.send(change);
  });

  hasWork(): boolean {
    return (
      this.isLotTyped() || this.cantidad() > 0 || this.medicion() !== null || labelCount(this.etiquetas()) > 1
    );
  }

  /** Covers the screen until the dialog has gone: the next label that is read waits for that. */
  private async send(change: StatusChange): Promise<void> {
    await this.untilSent(() =>
      this.overlays.loading('PRINTING_LABEL_S', async () => {
        const wanted = { ...this.goods(), nombre: this.article().desc_corta, change };
        try {
          if (await this.changes.make(wanted)) await this.close();
        } catch (failure) {
          if (!isOutage(failure)) await this.lookAgain().catch(() => undefined);
          throw failure;
        }
      }),
    );
  }

  /** Somebody else may have been quicker: what is refused has to fit what stands there. */
  private async lookAgain(): Promise<void> {
    const found = this.found();
    if (!found) return;
    const productions = await this.requests.deLote(this.goods(), found.lote);
    this.found.set({ ...found, ...productions.find((one) => keyOf(one) === keyOf(found)) });
  }

  private async takeTyped(): Promise<boolean> {
    const found = await this.overlays.loading('GETTING_PRODUCTION_DATA', () =>
      this.requests.ultimaDeLote(this.goods(), this.lote().trim(), this.estados()),
    );
    return this.take(found);
  }

  /** False when it is in no state, or nobody waits for it any longer. */
  private take(production: ProductionInState): boolean {
    if (this.destroyed.destroyed) return false;
    this.found.set(production);
    this.lote.set(production.lote);
    void this.validateParcialQty();
    const estado = this.estado();
    const isThere = !!estado && isState(estado, production.estado_articulo);
    if (isThere || !isInState(production)) this.estado.set(undefined);
    if (isInState(production)) return true;
    this.helper.displayToast('E:PRODUCTION_STATUS_0');
    return false;
  }

  private isTooMuch(): boolean {
    return !!this.current() && this.cantidad() > this.available();
  }

  private refuse({ words, field }: ChangeProblem): void {
    this.helper.playBeep();
    this.helper.displayToast(words);
    if (field) this.askFor(field);
  }

  /** What is typed next takes the place of what stands there. */
  private askFor(name: ChangeField): void {
    const show = () => {
      const field = this.dialog.querySelector<HTMLInputElement>(`.${name} input`);
      field?.focus();
      field?.select();
    };
    afterNextRender(show, { injector: this.injector }); // the field may have come with the lot or the state
  }
}
