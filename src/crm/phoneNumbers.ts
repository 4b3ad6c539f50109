export const digitsOf = (number?: string | null) => (number ?? '').replace(/\D/g, '');

/** Fewer digits reach nobody on WhatsApp. No country code is added. */
export const isUsableNumber = (digits: string) => digits.length >= 10;
