import { addToBucketV2 } from '@/sales/cart/addToCart';
import { getBucketV2 } from '@/sales/cart/cart';
import type { AddToBucketInput, AddToBucketResult } from '@/sales/cart/cartRecords';
import { explain } from '@/sales/salesContext';
import { sumBy } from '@/ui/amounts/sums';

/** How many units the cart held before a try whose outcome is still open. */
export interface OpenTry {
  unitsBefore?: number;
}

async function inCart({ productId, sessionId }: AddToBucketInput) {
  const cart = await getBucketV2(sessionId);
  if (!cart.success) throw cart.error;
  const lines = cart.items.filter((line) => line.product_id === productId);
  return {
    units: sumBy(lines, (line) => line.quantity),
    requiresApproval: lines.some((line) => line.requires_approval),
  };
}

/**
 * Adds a catalogue product once. The backend adds a unit with every request, so a lost answer is told from a lost request by
 * counting the cart before and after. Never throws.
 */
export async function addUnit(input: AddToBucketInput, open: OpenTry): Promise<AddToBucketResult> {
  const added = ({ units, requiresApproval }: Awaited<ReturnType<typeof inCart>>) =>
    units > (open.unitsBefore ?? units) ? { success: true, requiresApproval } : null;
  try {
    const before = await inCart(input);
    let answer: AddToBucketResult | null = added(before);
    open.unitsBefore = before.units;
    answer ??= await addToBucketV2(input);
    if (!answer.success) answer = added(await inCart(input)) ?? answer;
    if (answer.success) open.unitsBefore = undefined;
    return answer;
  } catch (error) {
    return { success: false, error: explain(error, 'Failed to add item') };
  }
}
