import { Overlays } from '../../services/overlays';
import PasswordPage from './password.page';

/** Asks for the code that guards an action, and tells whether it was given. */
export async function knowsCode(overlays: Overlays, password: string | undefined): Promise<boolean> {
  const options = { label: 'PASSWORD', backdropDismiss: false } as const; // a second tap on what asked would land there
  return (await overlays.open<boolean>(PasswordPage, { password }, options)) === true;
}
