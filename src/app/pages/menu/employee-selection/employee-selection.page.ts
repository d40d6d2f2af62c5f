/*
 * Lists the employees for the purpose named in the route, stores the chosen one in the settings
 * and navigates to the page of that purpose. Entering the page loads the list; a lone employee may
 * be sent on without a choice, through the same method as a tap. Otherwise the list appears first
 * and the counts of productions are added once they arrive. The purpose decides which employees
 * are loaded, who is refused, whether a code is asked for and where it leads.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { Choice } from '../../../components/fields/choice';
import { PageHeader } from '../../../components/frame/page-header';
import { LoadAgain, PageLoad } from '../../../components/lists/load-again';
import { TextPipe } from '../../../components/text.pipe';
import { oneAtATime } from '../../../domain/one-at-a-time';
import { isRefused, ListedEmployee, productionsQuery, purposeOf, withCounts } from '../../../domain/purposes';
import { knowsCode } from '../../../modal/password/knows-code';
import { Empleado } from '../../../models/empleado';
import { ProduccionActiva } from '../../../models/produccion';
import { SETTING } from '../../../models/settings';
import { EmployeesService } from '../../../services/centre/employees.service';
import { WarehousesService } from '../../../services/centre/warehouses.service';
import { CODE_GIVEN } from '../../../services/screen/code-given';
import { goBack } from '../../../services/screen/go-back';
import { HelperService } from '../../../services/screen/helper.service';
import { Overlays } from '../../../services/screen/overlays';
import { SettingsService } from '../../../services/settings.service';
import { Texts } from '../../../services/texts';
import { ActiveProductions } from './active-productions';

/** Asks who is going to work, and goes on to the work. */
@Component({
  selector: 'app-employee-selection',
  imports: [ActiveProductions, Choice, IonContent, LoadAgain, PageHeader, TextPipe],
  templateUrl: './employee-selection.page.html',
  styleUrl: './employee-selection.page.scss',
})
export default class EmployeeSelectionPage {
  private readonly employeesService = inject(EmployeesService);
  private readonly helper = inject(HelperService);
  private readonly nav = inject(NavController);
  private readonly overlays = inject(Overlays);
  private readonly settings = inject(SettingsService);
  private readonly texts = inject(Texts);
  private readonly warehouses = inject(WarehousesService);

  private readonly address = inject(ActivatedRoute).snapshot.params as { page: string; secondPage?: string };
  private readonly purpose = purposeOf(this.address.page);
  /**
   * Loading goes on after the page is left, so its end has to check this before it navigates.
   */
  private isShown = false;
  /** The only employee was sent on without being asked. */
  private isPassed = false;

  protected readonly title = computed(() => {
    const { title } = this.purpose;
    return this.texts.get('EMPLOYEE_SELECTION') + (title ? ` (${this.texts.get(title)})` : '');
  });
  protected readonly restaurant = signal('');
  /** None until they have arrived. */
  protected readonly employees = signal<readonly ListedEmployee[] | undefined>(undefined);
  /**
   * Undefined until they have arrived, and also while the setting keeps them hidden.
   */
  protected readonly activeProductions = signal<readonly ProduccionActiva[] | undefined>(undefined);
  protected readonly selected = signal<ListedEmployee | undefined>(undefined);
  protected readonly pageLoad = new PageLoad();

  /**
   * Ionic calls this at each entry, also on the way back to a page it kept, so the list is loaded
   * anew every time.
   */
  async ionViewWillEnter(): Promise<void> {
    if (this.isPassed) return goBack(this.nav); // whoever comes back is on the way to the menu
    this.isShown = true;
    const message = this.purpose.everybody
      ? 'LOADING_EMPLOYEES_FOR_TASKS'
      : 'LOADING_EMPLOYEES_AND_PRODUCTIONS';
    const only = await this.pageLoad.run(message, () => this.load());
    // Who went back meanwhile wants no choice any more.
    if (!only || !this.isShown) return;
    // Set before navigating: the next entry then goes back instead of sending the same person
    // forward again.
    this.isPassed = true;
    await this.selectEmployee(only);
  }

  ionViewWillLeave(): void {
    this.isShown = false;
  }

  protected isRefused(employee: ListedEmployee): boolean {
    return isRefused(employee, this.purpose);
  }

  protected readonly selectEmployee = oneAtATime(async (employee: ListedEmployee) => {
    // A refused employee changes neither the selection nor the settings.
    if (this.isRefused(employee)) {
      return this.helper.displayToast('NO_PRODUCTIONS_OF_EMPLOYEE', { color: 'warning', duration: 2000 });
    }
    this.selected.set(employee);
    await this.save(employee);
  });

  /** Lists the employees; gives the only one when nobody has to be asked. */
  private async load(): Promise<ListedEmployee | undefined> {
    const { everybody } = this.purpose;
    // Both requests run side by side, and nothing is shown until the two have answered; if either
    // fails, the whole load does.
    const [employees, restaurant] = await Promise.all([
      everybody ? this.employeesService.getEmpleados() : this.employeesService.getEmpleadosProduccion(),
      this.warehouses.getDeviceRestaurant(),
    ]);
    this.restaurant.set(restaurant?.nombre ?? '');
    this.employees.set(employees);
    // With one employee and the setting off, the choice is skipped; a purpose for everybody always
    // asks, even for one.
    const asks = everybody || this.settings.value(SETTING.ASK_EMPLOYEE_SELECTION);
    if (employees.length === 1 && !asks) return employees[0];

    // Whoever was chosen on an earlier visit is cleared, here and in the settings, so that nobody
    // counts as chosen until the next tap.
    this.selected.set(undefined);
    void this.settings.setValues({ [SETTING.EMPLOYEE]: null, [SETTING.TASKS_EMPLOYEE]: null });
    const showProductions = !!this.settings.value(SETTING.SHOW_ACTIVE_PRODUCTIONS);
    // Not awaited, so the choice of an employee doesn't wait for this list.
    if (showProductions) void this.loadActiveProductions();
    else this.activeProductions.set(undefined);
    // The full productions are asked for only when they are shown; otherwise the counts are
    // enough.
    if (!everybody) await this.getProductionsOfEmployees(employees, !showProductions);
    return undefined;
  }

  private async loadActiveProductions(): Promise<void> {
    this.activeProductions.set(await this.employeesService.getEstadoPoduccionesEmpleados());
  }

  private async getProductionsOfEmployees(employees: readonly Empleado[], onlyCount: boolean): Promise<void> {
    // Without employees there is nobody to ask about, and the empty list stays as it is.
    if (!employees.length) return;
    const query = productionsQuery(employees, this.purpose);
    const productions = await this.employeesService.getProductionsOfEmployees(query, onlyCount);
    // Replaces the list that is already on screen with the same employees and their counts.
    this.employees.set(withCounts(employees, productions));
  }

  private async save(employee: ListedEmployee): Promise<void> {
    const { forTasks, needsCode, next } = this.purpose;
    // Stored before the code is asked for, so a wrong or cancelled code stops the navigation but
    // keeps the employee. The second setting is written only for tasks and otherwise stays
    // untouched.
    void this.settings.setValues({
      [SETTING.EMPLOYEE]: employee,
      ...(forTasks && { [SETTING.TASKS_EMPLOYEE]: employee }),
    });
    const code = this.settings.value(SETTING.PASSWORD_CANCEL_PROD);
    if (needsCode && !(await knowsCode(this.overlays, 'CANCEL_PRODUCTION', code))) return;
    if (!next) return;
    // With a next of 'work/:secondPage' and a second page 'close' this gives 'work/close'; an
    // address without the placeholder stays unchanged.
    const address = next.replace(':secondPage', this.address.secondPage ?? '');
    // Whoever gets here with a purpose that needs the code has given it, and the navigation
    // carries that along.
    await this.nav.navigateForward(address, needsCode ? CODE_GIVEN : {});
  }
}
