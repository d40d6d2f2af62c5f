/** Kilograms as the back office writes them: three decimals, and a fourth when it says something. */
export const kilos = (weight: number): string =>
  (Math.round(weight * 1e4) / 1e4).toFixed(4).replace(/0$/, '');

export const sum = (amounts: (string | number | null | undefined)[]): number =>
  amounts.reduce<number>((total, amount) => total + (Number(amount) || 0), 0);
