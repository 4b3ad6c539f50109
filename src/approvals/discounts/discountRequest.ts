import { textWith } from '@/app/backend/commit/writes';
import { besideNumbers, counted } from '@/ui/words';
import type { ApprovalLevel, ApprovalRuleRecord, ApprovalSummary } from '../approvalRecords';

/** A cart or quote line whose discount somebody must allow. */
interface DiscountApprovalItem {
  id: string;
  productName: string;
  sku: string;
  quantity: number;
  sellingPrice: number;
  discountPercent: number;
  finalPrice: number;
}

export interface DiscountApprovalRequest {
  /** The idempotency key: two requests with the same id are one, also from two phones. */
  id?: string;
  companyId: string;
  /** The employee who asks. */
  userId: string;
  sessionId?: string;
  /** Cart lines to link to the request; may be empty. */
  bucketItemIds: string[];
  items: DiscountApprovalItem[];
  totalAmount: number;
  totalDiscount: number;
  quoteId?: string;
  quoteNumber?: string;
}

/** What the approvers get to see of the lines whose discount is above its limit. */
export const approvalLines = (
  flagged: readonly DiscountApprovalItem[],
): Pick<DiscountApprovalRequest, 'bucketItemIds' | 'items'> => ({
  bucketItemIds: flagged.map(({ id }) => id),
  items: flagged.map(({ id, productName, sku, quantity, sellingPrice, discountPercent, finalPrice }) => ({
    id,
    productName,
    sku,
    quantity,
    sellingPrice,
    discountPercent,
    finalPrice,
  })),
});

export type DiscountRule = Pick<
  ApprovalRuleRecord,
  'id' | 'name' | 'conditions' | 'levels' | 'allow_self_approval'
>;

const DISCOUNT = 'sales_discount';
const LONGEST_DESCRIPTION = 200;

/** The first rule with a condition for discounts, else the first of all rules. */
export function chooseDiscountRule<Rule extends Pick<DiscountRule, 'conditions'>>(
  rules: Rule[],
): Rule | undefined {
  const governs = (rule: Rule) =>
    rule.conditions?.some(
      ({ field, value }) =>
        (field === 'event_type' && Array.isArray(value) && value.includes(DISCOUNT)) ||
        (field === 'source_type' && value === DISCOUNT),
    );
  return rules.find(governs) ?? rules[0];
}

export const firstLevelOf = (rule: Pick<DiscountRule, 'levels'> | undefined): ApprovalLevel | undefined =>
  rule?.levels?.find(({ level }) => level === 1) ?? rule?.levels?.[0];

export function describeDiscount(request: DiscountApprovalRequest, currency: string | null): ApprovalSummary {
  const { quoteId, quoteNumber, sessionId, items, totalAmount } = request;
  const description = [...items]
    // The highest discounts come first, since the end of a long text is cut off.
    .sort((one, other) => other.discountPercent - one.discountPercent)
    .map(({ productName, discountPercent }) => `${besideNumbers(productName)} (${discountPercent}% off)`)
    .join(', ');
  return {
    title: quoteId
      ? textWith`Discount Approval - Quote ${quoteNumber || quoteId.slice(0, 8)}`
      : `Discount Approval - ${counted(items.length, 'item')}`,
    amount: totalAmount,
    currency,
    description:
      description.length > LONGEST_DESCRIPTION
        ? `${description.slice(0, LONGEST_DESCRIPTION - 3)}...`
        : description,
    document_number: quoteNumber || sessionId?.slice(0, 8) || '',
  };
}
