import { roundDownToCents, roundToCents } from '@/ui/amounts/money';

export type PriceBase = 'mrp' | 'selling';

export interface Pricing {
  sellingPrice: number;
  mrp: number;
  priceBase: PriceBase;
  /** The discount rule that matches the product. It replaces the role's maximum, even when it allows more or sets no maximum. */
  rule: { maxDiscount: number | null } | null;
  /** 0 for no maximum. */
  roleMax: number;
}

export interface PriceLimits {
  basePrice: number;
  baseLabel: 'MRP' | 'SP';
  /** The lowest price that can be charged, worked out from the selling price; 0 when there is none. */
  floorPrice: number;
  /** The most percent off the base price; null for no maximum. */
  maxPercent: number | null;
  capPercent: number;
  capAmount: number;
}

export function priceLimits({ sellingPrice, mrp, priceBase, rule, roleMax }: Pricing): PriceLimits {
  const allowed = rule ? rule.maxDiscount : roleMax > 0 ? roleMax : null;
  const floorPrice = allowed === null ? 0 : Math.max(0, roundToCents(sellingPrice * (1 - allowed / 100)));
  const isMrp = priceBase === 'mrp' && mrp > 0;
  const basePrice = isMrp ? mrp : sellingPrice;
  const room = Math.max(0, roundToCents(basePrice - floorPrice));
  const maxPercent = isMrp && floorPrice > 0 ? roundDownToCents((room / mrp) * 100) : allowed;
  const capPercent = Math.min(maxPercent ?? 100, 100);
  // Limited by `room` too: both amounts are rounded, and together they could exceed the price by a cent.
  const capAmount = Math.min(roundToCents((basePrice * capPercent) / 100), room);
  return { basePrice, baseLabel: isMrp ? 'MRP' : 'SP', floorPrice, maxPercent, capPercent, capAmount };
}
