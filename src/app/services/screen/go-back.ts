import { NavController } from '@ionic/angular/nav-controller';

/** Back to the page that opened this one; when there is none, to the menu or the page that is named. */
export async function goBack(nav: NavController, otherwise = '/menu'): Promise<void> {
  if (!(await nav.pop())) await nav.navigateBack(otherwise);
}
