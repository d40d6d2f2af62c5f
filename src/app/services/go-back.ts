import { NavController } from '@ionic/angular/nav-controller';

/** Back to the page that opened this one; to the menu when there is none. */
export async function goBack(nav: NavController): Promise<void> {
  if (!(await nav.pop())) await nav.navigateBack('/menu');
}
