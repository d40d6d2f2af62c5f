import { TextKey } from '../../models/texts';
import { Overlays } from '../../services/screen/overlays';
import PasswordPage from './password.page';

/** Asks for the code that guards what `purpose` names, and tells whether it was given. */
export async function knowsCode(
  overlays: Overlays,
  purpose: TextKey,
  password: string | undefined,
): Promise<boolean> {
  return !!(await overlays.open(PasswordPage, { purpose, password }));
}
