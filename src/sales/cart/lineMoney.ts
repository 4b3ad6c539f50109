/*
 * Rounds cart amounts to two decimals and keeps discounts within their limits.
 */
import { roundToCents } from '@/ui/amounts/money';

export const round2 = roundToCents;

/**
 * Null and undefined count as 0; numeric text is converted first.
 */
export const money = (value: unknown): number => round2(Number(value ?? 0));

/**
 * A base of 0 or less gives 0 instead of a division; 25 of 200 gives 12.5.
 */
export const discountPercentOf = (amount: number, base: number): number =>
  base > 0 ? round2((amount / base) * 100) : 0;

/** The amount, at least 0 and at most the maximum. */
export const clampDiscount = (amount: number, maximum: number): number =>
  round2(Math.min(Math.max(Number.isFinite(amount) ? amount : 0, 0), Math.max(maximum, 0)));
