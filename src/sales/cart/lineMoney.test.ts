/*
 * Pins the rounding and clamping at their edges: halves such as 1.005 that binary fractions can't
 * hold exactly, a negative half that goes up to -2.34, and input that isn't finite, which gives 0.
 */
import { clampDiscount, discountPercentOf, money, round2 } from './lineMoney';

test.each([
  [round2(1.005), 1.01],
  [round2(0.285), 0.29],
  [round2(-2.345), -2.34],
  [round2(Number.NaN), 0],
  [round2(Number.POSITIVE_INFINITY), 0],
  [money(undefined), 0],
  [money('12.345'), 12.35],
  [discountPercentOf(25, 200), 12.5],
  [discountPercentOf(1, 3), 33.33],
  [discountPercentOf(10, 0), 0],
  [clampDiscount(150, 100), 100],
  [clampDiscount(-5, 100), 0],
  [clampDiscount(5, -10), 0],
  [clampDiscount(Number.NaN, 100), 0],
  [clampDiscount(5, Number.NaN), 0],
  [clampDiscount(5.005, Number.POSITIVE_INFINITY), 5.01],
])('%d is %d', (value, expected) => expect(value).toBe(expected));
