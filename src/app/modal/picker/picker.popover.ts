import { Component, computed, inject, input, OnInit, signal } from '@angular/core';

import { Choice } from '../../components/fields/choice';
import { PageHeader } from '../../components/frame/page-header';
import { DayPipe } from '../../components/pipes/day.pipe';
import { TextPipe } from '../../components/text.pipe';
import { isGiven } from '../../domain/rounding';
import { Numeric } from '../../models/numeric';
import { EmployeesService } from '../../services/centre/employees.service';
import { Dialog, DialogFrame } from '../../services/screen/dialog';
import { Texts } from '../../services/texts';

/** An article, or the line of an inventory that counts it. */
export interface PickableArticle {
  desc_corta?: string;
  nombre?: string;
  nombre_articulo?: string;
  codigo?: Numeric;
  articulo?: Numeric;
}

export interface PickableProduction {
  lote: string;
  unidades?: Numeric;
  /** YYYY-MM-DD. */
  fecha?: string;
  hora?: string;
  desc_estado_articulo?: string;
  nombre_empleado?: string;
  codigo_empleado?: Numeric;
}

/** Which of several articles, or of several productions, is meant? Closes with the very record that was given. */
@Component({
  selector: 'app-popover',
  imports: [Choice, DayPipe, PageHeader, TextPipe],
  templateUrl: './picker.popover.html',
  styleUrl: './picker.popover.scss',
})
export class PickerPopover extends Dialog<PickableArticle | PickableProduction> implements OnInit {
  static readonly frame: DialogFrame = { label: 'SELECT', cssClass: 'modal-small' };

  private readonly employees = inject(EmployeesService);
  private readonly texts = inject(Texts);

  /** A sentence, or the key of a text. */
  readonly title = input<string>();
  /** The lot by which the productions were found. */
  readonly lote = input<string>();
  readonly articles = input<readonly PickableArticle[]>();
  /** The newest first. */
  readonly productions = input<readonly PickableProduction[]>();

  protected readonly heading = computed(() => {
    const title = this.title();
    return title ? this.texts.say(title) : `${this.texts.get('SELECT')} ${this.texts.get('LOT')}`;
  });

  private readonly names = signal<ReadonlyMap<string, string>>(new Map());

  ngOnInit(): void {
    void this.findNames();
  }

  /** Some lists of productions name people by their codes alone. */
  private async findNames(): Promise<void> {
    const isNameless = ({ nombre_empleado, codigo_empleado }: PickableProduction) =>
      !nombre_empleado && isGiven(codigo_empleado);
    if (!this.productions()?.some(isNameless)) return;
    const employees = await this.employees.getEmpleados().catch(() => []); // a lot can be chosen without them
    this.names.set(new Map(employees.map(({ codigo, nombre }) => [String(codigo), nombre])));
  }

  protected nameOf({ desc_corta, nombre, nombre_articulo }: PickableArticle): string {
    return desc_corta || nombre || nombre_articulo || '';
  }

  protected isUsedUp({ unidades }: PickableProduction): boolean {
    return isGiven(unidades) && Number(unidades) === 0;
  }

  protected employeeOf({ nombre_empleado, codigo_empleado }: PickableProduction): string | undefined {
    return nombre_empleado || this.names().get(String(codigo_empleado));
  }
}
