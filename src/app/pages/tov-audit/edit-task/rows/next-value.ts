/** From one record's field to that of the next one that is typed: ten fridges are ten numbers. After the last one the keys go. */
export function goToNextValue(record: HTMLElement): void {
  const form = record.closest('ion-content') ?? document.body;
  const fields = [...form.querySelectorAll<HTMLInputElement>('app-record-value input:enabled')];
  const typed = fields.filter((field) => field.checkVisibility() && !field.closest('[inert]'));
  const at = typed.findIndex((field) => record.contains(field));
  const next = typed[at + 1];
  if (!next) typed[at]?.blur();
  next?.focus();
  next?.select();
}
