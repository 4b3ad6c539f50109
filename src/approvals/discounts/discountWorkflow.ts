/*
 * Builds the two rows that open a discount approval, without writing them. The instance comes
 * first, because the step takes its id and submission time from it. Where no rule or level is
 * given, both fall back to a single level with one required approval.
 */
import { derivedId, newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import type { ApprovalLevel, ApprovalSummary } from '../approvalRecords';
import type { DiscountApprovalRequest, DiscountRule } from './discountRequest';

/**
 * In milliseconds, the unit that `Date.parse` returns.
 */
const HOUR = 3_600_000;
/**
 * Applies to a timeout of 0 as well as a missing one, since the fallback uses `||`. A step
 * assigned at 10:00 UTC is then due at 10:00 UTC the next day.
 */
const DEFAULT_TIMEOUT_HOURS = 24;

/** The row of `approval_instances` for a discount request. */
export const discountInstance = (
  request: DiscountApprovalRequest,
  rule: DiscountRule | undefined,
  summary: ApprovalSummary,
) => ({
  id: request.id ?? newId(),
  company_id: request.companyId,
  source_type: 'sales_discount',
  source_id: request.quoteId ?? request.sessionId ?? null,
  rule_id: rule?.id ?? null,
  rule_name: rule?.name ?? 'Discount Approval (Default)',
  status: 'in_progress',
  current_level: 1,
  total_levels: rule?.levels?.length || 1,
  summary,
  metadata: {
    session_id: request.sessionId ?? null,
    bucket_item_ids: request.bucketItemIds,
    items: request.items.map(({ id, sku, discountPercent }) => ({ id, sku, discount: discountPercent })),
    total_discount: request.totalDiscount,
    ...(request.quoteId && { quote_id: request.quoteId, quote_number: request.quoteNumber ?? null }),
  },
  submitted_by: request.userId,
  submitted_at: nowIso(),
});

/** The row of `approval_steps` for the first level, which is numbered 1 whatever the rule calls it. */
export const firstStepOf = (
  { id, submitted_at }: ReturnType<typeof discountInstance>,
  level: ApprovalLevel | undefined,
  approvers: string[],
) => ({
  id: derivedId(id, 'level 1'),
  instance_id: id,
  level: 1,
  level_name: level?.name || 'Manager Approval',
  assigned_to: approvers,
  status: 'pending',
  required_approvals: level?.required_approvals || 1,
  current_approvals: 0,
  actions: [],
  assigned_at: submitted_at,
  due_at: new Date(
    Date.parse(submitted_at) + (level?.timeout_hours || DEFAULT_TIMEOUT_HOURS) * HOUR,
  ).toISOString(),
});
