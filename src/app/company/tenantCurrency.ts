/** The signed-in company's currency. Amounts without a currency of their own are shown in it. */
export const DEFAULT_CURRENCY = 'AED';

let code: string | null = null;

export const getTenantCurrency = () => code ?? DEFAULT_CURRENCY;

export function setTenantCurrency(currency?: string | null) {
  code = currency?.trim() || null;
}
