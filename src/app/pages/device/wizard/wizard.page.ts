import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { NavController } from '@ionic/angular/nav-controller';

import { version } from '../../../../../package.json';
import { Typing } from '../../../components/fields/typing';
import { PageHeader } from '../../../components/frame/page-header';
import { Icon } from '../../../components/icon';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { checkWizardURL } from '../../../domain/server/server-address';
import { AuditService } from '../../../services/audit/audit.service';
import { Question } from '../../../models/question';
import { CurrentUser } from '../../../services/centre/current-user';
import { Duty } from '../../../services/centre/duty';
import { UserService } from '../../../services/centre/user.service';
import { ENTRY } from '../../../services/kept/device-store';
import { HelperService } from '../../../services/screen/helper.service';
import { HoldsWork } from '../../../services/screen/holds-work';
import { Overlays } from '../../../services/screen/overlays';
import { ItemSizeService, ThemeService } from '../../../services/screen/theme.service';
import { SettingsService } from '../../../services/settings.service';
import { SETTING } from '../../../models/settings';
import { ChosenLook } from '../../../services/start/chosen-look';
import { DeviceService } from '../../../services/start/device.service';
import { Texts } from '../../../services/texts';
import { ChangeTokenModal } from './change-token.modal';
import { WarningMessageComponent } from './warning-message';
import { AddressField, EMPTY_FORM, Field, Section, TypedField, WizardForm } from './wizard-form';
import { WizardLists } from './wizard-lists';
import { WizardResets } from './wizard-resets';
import {
  afterMove,
  faultOf,
  formFromSettings,
  optionsOf,
  restaurantOf,
  typedValue,
  withChanges,
  withVisibleRestaurant,
} from './wizard-rules';
import { WizardSaving } from './wizard-saving';
import { SECTIONS } from './wizard-sections';
import { WizardServer } from './wizard-server';

/** The whole configuration of the device on one screen. */
@Component({
  selector: 'app-wizard',
  imports: [
    Icon,
    IonButton,
    IonContent,
    IonFooter,
    IonSelect,
    IonSelectOption,
    IonToggle,
    LoadAgain,
    PageHeader,
    TextPipe,
    Typing,
    WarningMessageComponent,
  ],
  providers: [WizardLists, WizardResets, WizardSaving, WizardServer],
  templateUrl: './wizard.page.html',
  styleUrl: './wizard.page.scss',
})
export default class WizardPage implements HoldsWork {
  private readonly audit = inject(AuditService);
  private readonly currentUser = inject(CurrentUser);
  private readonly duty = inject(Duty);
  private readonly device = inject(DeviceService);
  private readonly helper = inject(HelperService);
  private readonly itemSize = inject(ItemSizeService);
  private readonly look = inject(ChosenLook);
  protected readonly lists = inject(WizardLists);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly resets = inject(WizardResets);
  private readonly saving = inject(WizardSaving);
  private readonly server = inject(WizardServer);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly theme = inject(ThemeService);
  private readonly users = inject(UserService);

  protected readonly ENTRY = ENTRY;
  protected readonly INPUTS = {
    address: { type: 'url', keys: 'text' },
    secret: { type: 'password', keys: 'text' },
    code: { type: 'text', keys: 'numeric' },
    quantity: { type: 'text', keys: 'numeric' },
  } as const;
  protected readonly sections = SECTIONS;
  protected readonly version = version;

  protected readonly form = signal<WizardForm>(EMPTY_FORM);
  /** What the settings said when the form was filled from them. */
  private stored = EMPTY_FORM;
  /** The form in whose centre the choices on it were made. */
  private placed = EMPTY_FORM;
  protected readonly options = computed(() => optionsOf(this.lists.current(), (key) => this.texts.get(key)));
  private readonly pageLoad = new PageLoad();
  /** What the office has changed could not be read. Another server knows nothing of it. */
  protected readonly isStale = computed(
    () => this.pageLoad.failed() && this.server.isOwn(this.form().api_server_url),
  );
  /** The addresses that failed their check when they were left. */
  protected readonly invalid = signal<Partial<Record<AddressField['name'], boolean>>>({});

  /** What the buttons among the fields do. */
  protected readonly actions = {
    TEST_SOUND: () => this.helper.playBeep(this.form().beep_type),
    RESET_TASK_TODAY: oneAtATime(() => this.resets.reset_audit_data()),
    RESTORE_ALL: oneAtATime(() => this.resets.reset_all_data()),
  };

  /** Choices that take effect before they are saved. */
  private readonly atOnce: Partial<Record<keyof WizardForm, (chosen: string) => unknown>> = {
    cod_restaurante: () => this.onChangeParams(),
    itemSize: (size) => this.itemSize.toggleSize(size),
    theme: (theme) => this.theme.toggleTheme(theme),
  };

  /** Something was changed that only takes effect once it is saved. */
  private isChanged = false;
  /** Where people work may change: they wait for it here. */
  private isMoving = false;
  private isOpen = false;
  /** The lists for the connection data that were changed last, until they are there. */
  private listsOnTheirWay: Promise<void> = Promise.resolve();

  async ionViewWillEnter(): Promise<void> {
    if (!this.allowedToChangeConfiguration()) {
      this.helper.displayToast('No tiene acceso a la configuración de la aplicación');
      await this.nav.navigateRoot('/menu');
      return;
    }
    this.isOpen = true;
    this.loadSettingsFromStorage();
    await this.load();
  }

  ionViewWillLeave(): void {
    this.isOpen = false;
    this.currentUser.enableUser();
  }

  hasWork(): boolean {
    return this.isChanged;
  }

  isBeingSent(): boolean {
    return this.isMoving;
  }

  get leaveQuestion(): Question | undefined {
    return this.saving.isInDoubt ? { message: 'CONFIG_PERHAPS_SAVED', yes: 'EXIT', no: 'STAY' } : undefined;
  }

  protected fieldsShown({ fields }: Section): Field[] {
    return fields.filter((field) => !('shown' in field) || !field.shown || field.shown(this.form()));
  }

  protected change<Name extends keyof WizardForm>(name: Name, value: WizardForm[Name]): void {
    this.set(name, value);
    this.isChanged = true;
  }

  protected type(field: TypedField, text: string): void {
    this.change(field.name, typedValue(field, text));
  }

  /** The field then shows what was understood of the text typed into it. */
  protected async left(field: TypedField, control: HTMLInputElement): Promise<void> {
    if (field.kind === 'address') this.checkServerURL(field.name);
    control.value = String(this.form()[field.name] ?? '');
    if (field.connection && !this.lists.belongTo(this.form())) await this.onChangeParams();
  }

  protected async choose(name: keyof WizardForm, chosen: string): Promise<void> {
    this.change(name, chosen);
    await this.atOnce[name]?.(chosen);
  }

  /** Asks for a new token and takes over the configuration of the device that it stands for. */
  protected async changeConfigToken(): Promise<void> {
    if (!(await this.audit.mayChangeDevice()) || !(await this.mayLoseChanges())) return;
    const answer = await this.overlays.open(ChangeTokenModal, {});
    const token = answer?.replace(/\s/g, '').toUpperCase(); // as the back office writes them
    if (!token) return; // an empty answer names no device: this one stays what it is
    const address = this.settings.value(SETTING.API_SERVER_URL) || this.form().api_server_url;
    await this.overlays.loading('LOADING_CONFIGURATION', () =>
      this.untilMoved(() => this.saving.takeOver(token, address)),
    );
    await this.look.show();
    this.loadSettingsFromStorage();
    await this.loadLists();
  }

  private async mayLoseChanges(): Promise<boolean> {
    const { message } = this.leaveQuestion ?? { message: 'LEAVE_WITHOUT_SAVING' };
    return !this.isChanged || this.overlays.confirm({ message, yes: 'CHANGE_CONFIG_TOKEN', loses: true });
  }

  /** Saves the form once the server has answered. */
  protected readonly checkConnectivity = oneAtATime(() =>
    this.overlays.loading('', async () => {
      if (!(await this.untilMoved(() => this.save()))) return;
      this.isChanged = false; // whatever becomes of the login
      await this.look.show();
      if (this.saving.isLoggedIn) this.users.greet();
      const page = this.saving.isLoggedIn || (await this.users.doLogin()) ? '/menu' : '/login';
      if (this.isOpen) await this.nav.navigateRoot(page, { replaceUrl: true });
    }),
  );

  private async save(): Promise<boolean> {
    // A tap from a field of the connection data straight to this button: they aren't there yet.
    await this.listsOnTheirWay.catch(() => undefined);
    // The back office is told what there is to choose from.
    if (this.lists.failed()) await this.loadLists().catch(() => undefined);
    if (!this.validateValues() || !(await this.mayChangeServer())) return false;
    const elsewhere = await this.saving.save(this.form(), this.stored, this.lists.loaded());
    if (elsewhere) await this.showChangedMeanwhile(elsewhere);
    return !elsewhere;
  }

  /** Tasks are sent and freed where they were taken along. */
  private async mayChangeServer(): Promise<boolean> {
    const isTied = !this.server.isOwn(this.form().api_server_url) && (await this.audit.isTiedToServer());
    return !isTied || this.audit.mayChangeDevice();
  }

  private async untilMoved<T>(move: () => Promise<T>): Promise<T> {
    this.isMoving = true;
    try {
      return await move();
    } finally {
      this.isMoving = false;
    }
  }

  /** What was changed here would mean something else where the device stands by now: people look at it first. */
  private async showChangedMeanwhile(known: WizardForm): Promise<void> {
    this.showRenewed(known);
    await this.loadLists().catch(() => undefined); // the page offers another try
    this.helper.displayToast('CONFIG_CHANGED_MEANWHILE');
  }

  private allowedToChangeConfiguration(): boolean {
    return this.currentUser.user().data.tov_zantivo_permitir_acceder_configuracion !== 'N';
  }

  private loadSettingsFromStorage(): void {
    this.currentUser.disableUser();
    const form = formFromSettings(this.settings.currentSettings() ?? {});
    this.stored = form;
    this.placed = form;
    this.form.set({
      ...form,
      theme: this.theme.actualTheme ?? form.theme,
      itemSize: this.itemSize.actualSize ?? form.itemSize,
    });
    this.isChanged = false;
    this.checkAddresses();
  }

  /** The office or another device may have changed the settings since they came here. */
  protected load(): Promise<void> {
    return this.pageLoad.run('LOADING_CONFIGURATION', async () => {
      const isStillThere = this.duty.watch();
      const work = [this.device.renew(() => this.isOpen && isStillThere()), this.loadLists()];
      await Promise.allSettled(work);
      this.showRenewed(formFromSettings(this.settings.currentSettings() ?? {}));
      await Promise.all(work);
      if (!this.lists.belongTo(this.form())) await this.loadLists();
    });
  }

  /** What was changed on the form stays, and so does a look that was only tried so far. */
  private showRenewed(stored: WizardForm): void {
    const shown = this.stored;
    this.stored = stored;
    this.form.update((form) => withChanges(stored, form, shown));
    this.placed = this.form();
    this.showRestaurant();
    this.checkAddresses();
    this.theme.toggleTheme(this.form().theme);
    this.itemSize.toggleSize(this.form().itemSize);
  }

  /** The person has changed the server, the company or the restaurant. */
  protected onChangeParams(): Promise<void> {
    this.listsOnTheirWay = this.loadLists();
    return this.listsOnTheirWay;
  }

  private async loadLists(): Promise<void> {
    // It stood in the field for typing it because there was nothing to choose from.
    if (this.lists.failed()) this.set('cod_restaurante', restaurantOf(this.form()));
    this.noteMove();
    try {
      await this.lists.load(this.form());
    } finally {
      this.showRestaurant();
    }
  }

  private noteMove(): void {
    this.form.update((form) => afterMove(form, this.placed, this.stored));
    this.placed = this.form();
  }

  private showRestaurant(): void {
    this.form.update((form) => withVisibleRestaurant(form, this.lists.current().restaurantes));
  }

  private set<Name extends keyof WizardForm>(name: Name, value: WizardForm[Name]): void {
    this.form.update((form) => ({ ...form, [name]: value }));
  }

  private checkAddresses(): void {
    this.checkServerURL('api_server_url');
    this.checkServerURL('centralOrderUrl');
  }

  private checkServerURL(name: AddressField['name']): void {
    const { address, valid } = checkWizardURL(this.form()[name]);
    this.set(name, address);
    this.invalid.update((invalid) => ({ ...invalid, [name]: !valid }));
  }

  private validateValues(): boolean {
    const fault = faultOf(this.form());
    if (!fault) return true;
    const fields = fault.fields.map((label) => `• ${this.texts.get(label)}`);
    this.helper.displayToast([this.texts.get(fault.message), '', ...fields].join('\n'));
    return false;
  }
}
