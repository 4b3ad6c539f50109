import { downToCents, toCents } from '@/ui/amounts/money';

export type PriceBase = 'mrp' | 'selling';

export interface Pricing {
  sellingPrice: number;
  mrp: number;
  priceBase: PriceBase;
  /** The rule that fits the product. It replaces the role's maximum, also by a higher one, by 0, or by none. */
  rule: { maxDiscount: number | null } | null;
  /** 0 for no maximum. */
  roleMax: number;
}

export interface PriceLimits {
  basePrice: number;
  baseLabel: 'MRP' | 'SP';
  /** The lowest price, always worked out from the selling price; 0 for none. */
  floorPrice: number;
  /** The most percent off the base price; null for no maximum. */
  maxPercent: number | null;
  capPercent: number;
  capAmount: number;
}

export function priceLimits({ sellingPrice, mrp, priceBase, rule, roleMax }: Pricing): PriceLimits {
  const allowed = rule ? rule.maxDiscount : roleMax > 0 ? roleMax : null;
  const floorPrice = allowed === null ? 0 : Math.max(0, toCents(sellingPrice * (1 - allowed / 100)));
  const isMrp = priceBase === 'mrp' && mrp > 0;
  const basePrice = isMrp ? mrp : sellingPrice;
  const room = Math.max(0, toCents(basePrice - floorPrice));
  const maxPercent = isMrp && floorPrice > 0 ? downToCents((room / mrp) * 100) : allowed;
  const capPercent = Math.min(maxPercent ?? 100, 100);
  // Discount and floor can both round upward, and then miss each other by a cent.
  const capAmount = Math.min(toCents((basePrice * capPercent) / 100), room);
  return { basePrice, baseLabel: isMrp ? 'MRP' : 'SP', floorPrice, maxPercent, capPercent, capAmount };
}
