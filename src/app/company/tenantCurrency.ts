/** The signed-in company's currency, as the money formatter falls back to it. */
export const DEFAULT_CURRENCY = 'AED';

let code: string | null = null;

export const getTenantCurrency = () => code ?? DEFAULT_CURRENCY;

export function setTenantCurrency(currency?: string | null) {
  code = currency?.trim() || null;
}
