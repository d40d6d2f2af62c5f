/*
 * Loads the classes of tasks for one restaurant and type of user, finds a count and a picture for
 * each, and closes with the pick together with the whole list. Loading starts in `ngOnInit`
 * because required inputs have no value yet in the constructor. `select` is what closes the
 * dialog, for going back as well.
 */
import { Component, inject, input, OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { Choice } from '../../../../components/fields/choice';
import { PageHeader } from '../../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../../components/lists/load-again';
import { TextPipe } from '../../../../components/text.pipe';
import { serverImage } from '../../../../domain/server/server-image';
import { Numeric } from '../../../../models/numeric';
import { SETTING } from '../../../../models/settings';
import { Dialog, DialogFrame } from '../../../../services/screen/dialog';
import { SettingsService } from '../../../../services/settings.service';
import { ClaseCapitulo, TovAuditService } from '../../tov-audit.service';
import { CantidadClase } from './class-counts';

/**
 * `elements` is empty when the classes never arrived; the opener then leaves its own state as it
 * was.
 */
interface ChosenClass {
  /** The code of the class; 0 for all. */
  selected: Numeric;
  /** All there are to choose from. */
  elements: readonly ClaseCapitulo[];
}

/** Asks which class of tasks is going to be done. Left without a choice it gives all of them. */
@Component({
  selector: 'app-task-chapter-types-modal',
  imports: [Choice, IonContent, LoadAgain, PageHeader, TextPipe],
  templateUrl: './task-chapter-types.modal.html',
  styleUrl: './task-chapter-types.modal.scss',
})
export class TaskChapterTypesModal extends Dialog<ChosenClass> implements OnInit {
  static readonly frame: DialogFrame = { label: 'CHAPTER_TYPES', cssClass: 'modal-fullscreen95' };

  /**
   * Read once, when the dialog is made; a later change of the setting isn't seen here.
   */
  private readonly server = inject(SettingsService).value(SETTING.API_SERVER_URL);
  private readonly tovAudit = inject(TovAuditService);

  readonly empresa = input.required<Numeric>();
  readonly restaurante = input.required<Numeric>();
  readonly tipo_usuario = input.required<Numeric>();
  readonly cantidades = input.required<readonly CantidadClase[]>();

  /** None until they have arrived. */
  protected readonly clases_capitulo = signal<readonly ClaseCapitulo[] | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const classes = await this.pageLoad.run('A:LOADING_TASKS', async () => {
      const place = {
        EMPRESA: this.empresa(),
        RESTAURANTE: this.restaurante(),
        'TIPO USUARIO': this.tipo_usuario(),
      };
      // Nothing is asked of the server without all three codes. The text '0' needs a test of its
      // own, as it is truthy. The message names the culprit, for instance "RESTAURANTE no
      // recibida: 0".
      for (const [name, code] of Object.entries(place)) {
        if (!code || code === '0') throw new Error(`${name} no recibida: ${code ?? ''}`);
      }
      return this.tovAudit.getClasses(this.empresa(), this.restaurante(), this.tipo_usuario());
    });
    this.clases_capitulo.set(classes);
  }

  protected image({ image }: ClaseCapitulo): string | undefined {
    return serverImage(this.server, image);
  }

  /** Nothing for the one that stands for all of them. */
  protected findQty({ codigo }: ClaseCapitulo): number | undefined {
    if (String(codigo) === '0') return undefined;
    // Compared as text, because a code may be 2 on one side and '2' on the other. A class that no
    // task has gives undefined, not 0.
    return this.cantidades().find((one) => String(one.clase_capitulo) === String(codigo))?.qty;
  }

  /**
   * An arrow function in a field keeps its `this` when it is handed on as a value. Called without
   * a code it answers 0, which is all classes.
   */
  protected readonly select = (selected: Numeric = 0): Promise<void> =>
    this.close({ selected, elements: this.clases_capitulo() ?? [] });

  /**
   * Going back counts as choosing all: the dialog is closed with 0 and the classes loaded so far,
   * none if they are still on their way.
   */
  protected override closesByBack(): boolean {
    void this.select();
    return false;
  }
}
