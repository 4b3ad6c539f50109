import { currencyMark, roundToCents } from '@/ui/amounts/money';
import { readTypedNumber, typedOrZero } from '@/ui/fields/typedNumber';
import type { PriceLimits } from './priceLimits';

export type Field = 'percent' | 'amount' | 'final';

/** The discount for one unit, and the texts of the three fields that show it. Typing in one field fills in the other two. */
export interface DiscountEntry {
  percent: number;
  amount: number;
  texts: Record<Field, string>;
}

export const NO_DISCOUNT: DiscountEntry = {
  percent: 0,
  amount: 0,
  texts: { percent: '', amount: '', final: '' },
};

/** "₹720", "AED 720": an amount written as it would be typed. */
export const plainMoney = (amount: number) => `${currencyMark().replace(/\w$/, '$&\u00A0')}${amount}`;

const numberText = (number: number) => (roundToCents(number) ? String(roundToCents(number)) : '');

/** Removes what can't be part of a number, and every decimal point after the first. */
const cleaned = (text: string) =>
  text
    .replace(/[^\d٠-٩.,٫]/g, '')
    .replace(/\./g, (point, place, all) => (all.indexOf('.') === place ? point : ''));

function entryOf(
  { basePrice }: PriceLimits,
  amount: number,
  percent = basePrice && (amount / basePrice) * 100,
): DiscountEntry {
  const final = amount ? String(roundToCents(basePrice - amount)) : '';
  return { percent, amount, texts: { percent: numberText(percent), amount: numberText(amount), final } };
}

const withText = (entry: DiscountEntry, field: Field, text: string) => ({
  ...entry,
  texts: { ...entry.texts, [field]: text },
});

export function typeInto(field: Field, typed: string, limits: PriceLimits): DiscountEntry {
  const { basePrice, capAmount, capPercent } = limits;
  const text = cleaned(typed);
  const number = typedOrZero(text);
  if (field === 'percent') {
    const percent = Math.min(number, capPercent);
    const amount = Math.min(roundToCents((basePrice * percent) / 100), capAmount);
    return withText(entryOf(limits, amount, percent), field, number > capPercent ? String(capPercent) : text);
  }
  if (field === 'amount') {
    if (number > capAmount) return withText(entryOf(limits, capAmount, capPercent), field, String(capAmount));
    return withText(entryOf(limits, roundToCents(number)), field, text);
  }
  if (number > basePrice) return withText(NO_DISCOUNT, field, String(basePrice));
  // While a price is typed, its first digits are always below the lowest price. `leaveField` corrects it at the end.
  return withText(
    entryOf(limits, number && Math.min(roundToCents(basePrice - number), capAmount)),
    field,
    text,
  );
}

/** The entry after the user leaves a field. A final price outside the limits is changed to the nearest one allowed. */
export function leaveField(field: Field, entry: DiscountEntry, limits: PriceLimits): DiscountEntry {
  const text = entry.texts[field];
  if (!text) return NO_DISCOUNT;
  const number = readTypedNumber(text);
  if (field !== 'final' || number === null) return entry;
  const held = Math.min(Math.max(number, limits.floorPrice), limits.basePrice);
  const left = held === number ? entry : typeInto(field, String(held), limits);
  return left.amount ? withText(left, field, String(roundToCents(limits.basePrice - left.amount))) : left;
}

/** Why the product can't be added at this price, or null. A discount may be too high when its rule is read after it was typed. */
export function priceError(
  { amount, texts }: DiscountEntry,
  { basePrice, baseLabel, floorPrice }: PriceLimits,
) {
  if (Object.values(texts).some((text) => text && readTypedNumber(text) === null)) return 'Enter a number';
  if (!basePrice) return null;
  if (typedOrZero(texts.final) > basePrice) return `Exceeds ${baseLabel} ${plainMoney(basePrice)}`;
  if (amount && roundToCents(basePrice - amount) < floorPrice)
    return `Below min price ${plainMoney(floorPrice)}`;
  return null;
}
