/*
 * Holds the typed discount and derives its limits and error from it on each render. The product,
 * the role and the matching rule feed the limits; typing and leaving a field replace the entry
 * under those limits. Since the error is derived and not stored, a rule that arrives late is
 * applied to a discount that was already typed.
 */
import { useState } from 'react';
import { useAppSelector } from '@/app/store';
import type { QrScanResult } from '@/inventory/codes/resolveCode';
import { getMatchingDiscountRule } from '@/sales/cart/discountRules';
import { useRead } from '@/ui/read/useRead';
import {
  type DiscountEntry,
  type Field,
  leaveField,
  NO_DISCOUNT,
  priceError,
  typeInto,
} from './discountEntry';
import { type PriceBase, priceLimits } from './priceLimits';
import type { SheetRights } from './sheetRights';

export type Discount = ReturnType<typeof useDiscount>;

/**
 * The discount that is typed for the scanned product, and its limits. They come from the matching discount rule; until that is read, from
 * the role.
 */
export function useDiscount(product: QrScanResult, rights: SheetRights) {
  // An empty id keeps the rule from being read until the company is known.
  const companyId = useAppSelector((state) => state.auth.tenant?.id) ?? '';
  const { productId = '' } = product;
  const [sellingPrice, mrp] = [product.sellingPrice ?? 0, product.mrp ?? 0];
  const rule = useRead({
    question: ['discount rule', companyId, productId],
    read: async () => {
      const matched = await getMatchingDiscountRule(productId, companyId);
      console.log('[DISCOUNT_RULE]', matched?.maxDiscount, matched?.label);
      return matched;
    },
    enabled: !!companyId && !!productId,
    fresh: true,
    logAs: '[DISCOUNT_RULE]',
  });

  const [chosenBase, chooseBase] = useState<PriceBase>('mrp');
  // The chosen base counts only if the role may sell from the MRP and there is one; otherwise the
  // selling price is used.
  const priceBase = rights.canSellFromMrp && mrp > 0 ? chosenBase : 'selling';
  const [typed, setTyped] = useState({ priceBase, entry: NO_DISCOUNT });
  // Setting state while rendering makes React render again before the children see the old entry.
  // An amount typed against one base must not carry over to the other.
  if (typed.priceBase !== priceBase) setTyped({ priceBase, entry: NO_DISCOUNT });
  const entry = rights.canApplyDiscount ? typed.entry : NO_DISCOUNT;
  const enter = (next: DiscountEntry) => setTyped({ priceBase, entry: next });

  const limits = priceLimits({
    sellingPrice,
    mrp,
    priceBase,
    rule: rule.data ?? null,
    roleMax: rights.roleMaxDiscountPercent,
  });
  return {
    sellingPrice,
    mrp,
    priceBase,
    chooseBase,
    limits,
    entry,
    offersBase: rights.canSellFromMrp && mrp > sellingPrice,
    error: priceError(entry, limits),
    type: (field: Field, text: string) => enter(typeInto(field, text, limits)),
    // Leaving fields that were never typed in keeps the shared constant and changes no state.
    leave: (field: Field) => entry !== NO_DISCOUNT && enter(leaveField(field, entry, limits)),
  };
}
