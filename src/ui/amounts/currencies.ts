/** The currencies that a company can choose from. */
export const SUPPORTED_CURRENCIES = [
  { code: 'AED', symbol: 'د.إ', name: 'UAE Dirham' },
  { code: 'USD', symbol: '$', name: 'US Dollar' },
  { code: 'EUR', symbol: '€', name: 'Euro' },
  { code: 'GBP', symbol: '£', name: 'British Pound' },
  { code: 'SAR', symbol: '﷼', name: 'Saudi Riyal' },
  { code: 'INR', symbol: '₹', name: 'Indian Rupee' },
] as const;

/** No screen uses it yet. */
export const getCurrencySymbol = (code: string): string =>
  SUPPORTED_CURRENCIES.find((currency) => currency.code === code)?.symbol ?? code;
