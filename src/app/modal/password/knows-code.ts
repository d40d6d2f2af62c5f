import { Overlays } from '../../services/overlays';
import PasswordPage from './password.page';

/** Asks for the code that guards an action, and tells whether it was given. */
export async function knowsCode(overlays: Overlays, password: string | undefined): Promise<boolean> {
  return !!(await overlays.open(PasswordPage, { password }));
}
