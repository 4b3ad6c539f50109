import { downToCents, toCents } from '@/ui/amounts/money';

export type PriceBase = 'mrp' | 'selling';

export interface Pricing {
  sellingPrice: number;
  mrp: number;
  priceBase: PriceBase;
  /** The discount rule that matches the product. Its maximum replaces that of the role, even when it is higher, 0 or none at all. */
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
  // Both are rounded, and the sum of discount and lowest price can be a cent more than the price.
  const capAmount = Math.min(toCents((basePrice * capPercent) / 100), room);
  return { basePrice, baseLabel: isMrp ? 'MRP' : 'SP', floorPrice, maxPercent, capPercent, capAmount };
}
