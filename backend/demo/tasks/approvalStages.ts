/*
 * Holds the approval rules of the demo companies and works out where a request stands under them.
 * stageOf finds the rule by company and source, reads the outcome from the decisions and lays out
 * one step for each level reached, with its approver and times. The outcome comes first, since it
 * determines whether a further, pending step is added. A request without a rule, or a role that
 * nobody in the company holds, stops the run with an error.
 */
import type { CompanyName } from '../company/companies';
import { EMPLOYEES, type Employee } from '../company/employees';
import { demoId } from '../ids';
import type { Request } from './approvalRequests';

/**
 * In milliseconds, to be added to parsed dates.
 */
const HOUR = 3_600_000;

/**
 * Names a role instead of a person; holderOf looks up who holds it and reads only the first
 * approver in the list.
 */
const level = (number: number, name: string, role: string, hours: number) => ({
  level: number,
  name,
  approvers: [{ type: 'role', role_name: role }],
  required_approvals: 1,
  timeout_hours: hours,
});

/**
 * Keep one rule for each pair of company and source: the lookup takes the first match, and the id
 * is made from that pair. The position in the list later sets the rule's priority.
 */
export const RULES: { company: CompanyName; source: Request['source']; name: string; levels: Level[] }[] = [
  {
    company: 'oasis',
    source: 'sales_discount',
    name: 'Discounts above the limit',
    levels: [level(1, 'Sales Manager', 'sales_manager', 24), level(2, 'Owner', 'admin', 48)],
  },
  {
    company: 'oasis',
    source: 'purchase_order',
    name: 'Purchases above AED 20,000',
    levels: [level(1, 'Owner', 'admin', 96)],
  },
  {
    company: 'oasis',
    source: 'expense',
    name: 'Staff expenses',
    levels: [level(1, 'Sales Manager', 'sales_manager', 72)],
  },
  {
    company: 'oasis',
    source: 'leave',
    name: 'Leave of showroom staff',
    levels: [level(1, 'HR Supervisor', 'hr_supervisor', 72)],
  },
  {
    company: 'meridian',
    source: 'sales_discount',
    name: 'Discounts',
    levels: [level(1, 'Director', 'admin', 24)],
  },
];
type Level = ReturnType<typeof level>;
type Rule = (typeof RULES)[number];

/**
 * Built from the pair alone, so a request's row can refer to its rule without reading it back from
 * the database.
 */
export const ruleId = ({ company, source }: Pick<Rule, 'company' | 'source'>) =>
  demoId(`approval-rule:${company}:${source}`);

export type Stage = ReturnType<typeof stageOf>;

/** A request as far as its decisions have brought it. */
export function stageOf(request: Request) {
  const rule = RULES.find(({ company, source }) => company === request.company && source === request.source);
  if (!rule) throw new Error(`No rule for ${request.source}`);
  const outcome = outcomeOf(request, rule);
  // An open request has one step more than decisions, the pending one. With one approval out of
  // two levels that is 2 steps; a rejection at the first level leaves 1, and the second level is
  // never opened.
  const reached = outcome === 'in_progress' ? request.decisions.length + 1 : request.decisions.length;
  // Each decision takes 36 minutes: asked at 09:00, decided at 09:36 and then 10:12. The cap at
  // the present keeps a request made just now from being decided in the future.
  const decidedAt = (index: number) =>
    new Date(Math.min(Date.parse(request.asked) + (index + 1) * 0.6 * HOUR, Date.now())).toISOString();

  // A level is assigned at the moment the one before it was decided, and its deadline runs from
  // there, not from the request.
  const steps = rule.levels.slice(0, reached).map((at, index) => {
    const approver = holderOf(request.company, at);
    const decision = request.decisions[index];
    const assigned = index === 0 ? request.asked : decidedAt(index - 1);
    return {
      instance_id: request.id,
      level: at.level,
      level_name: at.name,
      assigned_to: [demoId(`user:${approver.login}`)],
      status: !decision ? 'pending' : decision.action === 'reject' ? 'rejected' : 'approved',
      current_approvals: decision?.action === 'approve' ? 1 : 0,
      actions: decision
        ? [
            {
              actor: demoId(`user:${approver.login}`),
              actorName: approver.name,
              ...decision,
              timestamp: decidedAt(index),
            },
          ]
        : [],
      assigned_at: assigned,
      due_at: new Date(Date.parse(assigned) + at.timeout_hours * HOUR).toISOString(),
      completed_at: decision ? decidedAt(index) : null,
    };
  });
  return { request, rule, outcome, steps };
}

function outcomeOf({ decisions }: Request, { levels }: Rule) {
  // Tested before the count, because a rejection at the last level also makes the two lengths
  // equal: approve, reject under a two-level rule is rejected.
  if (decisions.at(-1)?.action === 'reject') return 'rejected';
  return decisions.length === levels.length ? 'approved' : 'in_progress';
}

function holderOf(company: CompanyName, { approvers }: Level): Employee {
  // Takes the first match in EMPLOYEES, so when several people share a role, one of them is given
  // every step of it.
  const holder = EMPLOYEES.find(
    (employee) => employee.company === company && employee.role === approvers[0]?.role_name,
  );
  if (!holder) throw new Error(`Nobody holds the role of ${approvers[0]?.role_name}`);
  return holder;
}
