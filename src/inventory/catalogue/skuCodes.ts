/** How a SKU is spelt: VENDOR-CAT-SUB-DDMMYY, then the product's initials and a sequence code. */

/** How many sequence codes there are. */
export const SEQUENCE_CODES = 36 ** 3;

export const encodeBase36_3 = (number: number) =>
  number.toString(36).toUpperCase().padStart(3, '0').slice(-3);

type Name = string | null | undefined;

const plain = (name: Name) => (name ?? '').toUpperCase().replace(/[^A-Z0-9]/g, '');
const withoutVowels = (text: string) => text.replace(/[AEIOU]/g, '');
const shortened = (name: Name) => (withoutVowels(plain(name)) || plain(name)).slice(0, 3);

/** The first four parts of a SKU. The date is that of this phone, not of the company's time zone. */
export function generateBaseSKU(supplier?: Name, category?: Name, subcategory?: Name): string {
  const vendor = plain(supplier);
  const today = new Date();
  return [
    (vendor.slice(0, 1) + withoutVowels(vendor.slice(1))).slice(0, 5) || 'GEN',
    shortened(category) || 'CAT',
    shortened(subcategory) || 'SUB',
    [today.getDate(), today.getMonth() + 1, today.getFullYear() % 100]
      .map((part) => String(part).padStart(2, '0'))
      .join(''),
  ].join('-');
}

export function initialsOf(productName: string): string {
  const [first = '', second] = productName
    .toUpperCase()
    .replace(/[^A-Z\s]/g, '')
    .split(/\s+/)
    .filter(Boolean);
  if (second) return first.charAt(0) + second.charAt(0);
  return first.length >= 2 ? first.slice(0, 2) : 'XX';
}
