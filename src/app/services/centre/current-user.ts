import { computed, inject, Injectable, signal } from '@angular/core';

import { emptyUser, User } from '../../models/usuario';
import { CredentialStore } from '../../platform/credential-store';
import { DeviceStore, ENTRY } from '../kept/device-store';

const LOGIN_PASSWORD = 'login-password';

/** The person logged in on the device, kept across restarts. */
@Injectable({ providedIn: 'root' })
export class CurrentUser {
  private readonly store = inject(DeviceStore);
  private readonly credentials = inject(CredentialStore);

  private readonly current = signal<User>(emptyUser());
  readonly user = this.current.asReadonly();

  /** A login that has expired and is being renewed: until its end nothing tells what the user may do. */
  renewal?: Promise<boolean>;

  readonly isAuthenticated = computed(() => this.user().auth.auth === true);
  /** Not while the wizard is open: requests then carry the device's key instead of the user's token. */
  readonly isEnabled = computed(() => !this.user().disabled);
  /** Whether the user may choose articles by text search. */
  readonly permitirBuscarLupa = computed(() => this.user().data.permitir_buscar_articulo_lupa !== 'N');

  /**
   * Whether the user holds one of the codes. A received empty list opens everything; one that has not
   * arrived yet opens nothing.
   */
  holds(...codes: string[]): boolean {
    const { permissions } = this.user().auth;
    if (!this.isAuthenticated() || !permissions) return false;
    return (
      permissions.length === 0 ||
      permissions.some(({ idOpcionMenu }) => !!idOpcionMenu && codes.includes(idOpcionMenu))
    );
  }

  update(change: Partial<User>): void {
    this.current.update((user) => ({ ...user, ...change }));
  }

  /** A login that could not be renewed for want of an answer: whoever was logged in stays so. */
  goOn(): void {
    const { auth } = this.user();
    this.update({ auth: { ...auth, auth: !!auth.token } });
  }

  enableUser(): void {
    this.update({ disabled: false });
  }

  disableUser(): void {
    this.update({ disabled: true });
  }

  async loadUserSettings(): Promise<void> {
    this.current.set(emptyUser());
    const stored = await this.store.get(ENTRY.USER);
    if (!stored) return;
    // Records of earlier versions carry the password; it moves to the protected store, once.
    const { password, ...record } = stored;
    if (password) await this.credentials.set(LOGIN_PASSWORD, password);
    if (password !== undefined) await this.store.set(ENTRY.USER, () => record);
    this.update({ ...record, password: (await this.credentials.get(LOGIN_PASSWORD)) ?? '' });
  }

  set(user: User): void {
    this.current.set(user);
  }

  /** The next start begins with them. */
  async save({ password, ...record } = this.user()): Promise<void> {
    await Promise.all([
      this.store.set(ENTRY.USER, () => record),
      this.credentials.set(LOGIN_PASSWORD, password),
    ]);
  }

  /** Forgets what is stored of the user and leaves the current one as it is. */
  private async forgetStored(): Promise<void> {
    await Promise.all([this.store.set(ENTRY.USER, () => undefined), this.credentials.remove(LOGIN_PASSWORD)]);
  }

  async logout(): Promise<void> {
    await this.forgetStored();
    this.current.set(emptyUser());
  }
}
