/** From one field to the next that is typed, of whichever record: ten fridges are ten numbers. After the last one the keys go. */
export function goToNextValue(enter: Event, place: HTMLElement): void {
  enter.preventDefault();
  const form = place.closest('ion-content') ?? document.body;
  const fields = [...form.querySelectorAll<HTMLInputElement>('app-registro input.entry:enabled')];
  const typed = fields.filter((field) => field.checkVisibility() && !field.closest('[inert]'));
  const at = typed.findIndex((field) => place.contains(field));
  const next = typed[at + 1];
  if (!next) typed[at]?.blur();
  next?.focus();
  next?.select();
}
