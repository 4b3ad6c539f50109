/*
 * Works out what an employee's role may do and answers for. Three queries read the screen
 * permissions, the discount right and the approval levels that name the role; their rows become
 * capabilities and responsibilities, sent along with the ranking policy. A refused capability is
 * listed with its reason rather than left out.
 */
import type { Authority, CapabilityGrant } from '@/app/assistant/assistantRecords';
import type { Employee } from '../identity/verify';
import type { Database } from '../postgres/database';
import { POLICY } from './ranking';

/**
 * The query lower-cases `screen_name` and returns only screens that the role may view, so a right
 * to create or approve counts for nothing without the right to view.
 */
interface Permission {
  screen_name: string;
  can_create: boolean;
  can_approve: boolean;
  data_scope: string | null;
}

/** What somebody may be entitled to do, by the screen where it is done. */
const CAPABILITIES: [
  capability: string,
  label: string,
  screen: string,
  right: 'can_create' | 'can_approve',
][] = [
  ['decide_approvals', 'Decide approvals', 'leavelist', 'can_approve'],
  ['create_quote', 'Write quotes', 'quotes', 'can_create'],
  ['create_customer', 'Add customers', 'customercreate', 'can_create'],
  ['record_payment', 'Record payments', 'payments', 'can_create'],
  ['adjust_stock', 'Adjust stock', 'stockadjustment', 'can_create'],
  ['create_vendor_bill', 'Enter vendor bills', 'vendorbills', 'can_create'],
];

/** What the employee's role answers for and may do, out of its permissions and the company's approval rules. */
export async function authorityOf(db: Database, { company_id, role_id }: Employee): Promise<Authority> {
  // Rights hang on the role, so an employee without one is told that nothing is configured, before
  // any query runs.
  if (!role_id) return { configured: false };
  const [permissions, [role], levels] = await Promise.all([
    db.query<Permission>(
      `select lower(screen_name) as screen_name, can_create, can_approve, data_scope
       from mobile_screen_permissions where company_id = $1 and role_id = $2 and can_view`,
      [company_id, role_id],
    ),
    db.query<{ max_discount_percent: number | null }>(
      `select scan.max_discount_percent from qr_scan_permissions scan
       where scan.company_id = $1 and scan.role_id = $2 and scan.is_active and scan.can_apply_discount`,
      [company_id, role_id],
    ),
    db.query<{ rule: string; level: string }>(
      `select rule.name as rule, level ->> 'name' as level
       from approval_rules rule, jsonb_array_elements(rule.levels) level, jsonb_array_elements(level -> 'approvers') approver
       where rule.company_id = $1 and rule.is_active
         and approver ->> 'role_name' = (select name from roles where id = $2)
       order by rule.priority`,
      [company_id, role_id],
    ),
  ]);
  // The query already demands an active row that allows discounts, so finding one is the
  // permission itself. Its limit may be null even when discounts are allowed.
  const discount: CapabilityGrant = {
    capability: 'sales_discount',
    label: 'Give discounts (%)',
    resolution: role
      ? { allowed: true, authority_limit: role.max_discount_percent }
      : { allowed: false, denied_reason: 'not part of your role' },
  };
  // Each level that names the role is a responsibility of its own. A rule "Discounts" with the
  // level "Manager" gives the key `Discounts:Manager`, so a role on two levels of one rule keeps
  // two entries apart.
  return {
    configured: true,
    profile: {
      responsibilities: levels.map(({ rule, level }) => ({
        key: `${rule}:${level}`,
        outcome_statement: `${rule}: you decide as ${level}`,
      })),
    },
    capabilities: { capabilities: [discount, ...CAPABILITIES.map((facts) => grantOf(facts, permissions))] },
    policy: { configured: true, policy: POLICY },
  };
}

function grantOf(
  [capability, label, screen, right]: (typeof CAPABILITIES)[number],
  permissions: Permission[],
): CapabilityGrant {
  // Compares exact text, so screens in `CAPABILITIES` must be written in lower case: a stored
  // `StockAdjustment` matches `stockadjustment`.
  const permission = permissions.find(({ screen_name }) => screen_name === screen);
  // A screen without a row and a row without the right end in the same refusal. The scope is
  // spelled out only for `own`; any other value gives null.
  return {
    capability,
    label,
    resolution: permission?.[right]
      ? {
          allowed: true,
          authority_limit: null,
          scope: permission.data_scope === 'own' ? { label: 'your own records' } : null,
        }
      : { allowed: false, denied_reason: 'not part of your role' },
  };
}
