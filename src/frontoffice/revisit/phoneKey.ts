/** What numbers are compared by: their last nine digits, which are the same with and without a country code. */
export const phoneKey = (phone?: string | null) => (phone ?? '').replace(/\D/g, '').slice(-9);
