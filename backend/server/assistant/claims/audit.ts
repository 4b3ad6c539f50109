/*
 * Opens up a stored claim: its figure, the records it rests on and the outcome of simple checks.
 * The claim is read from the database as it was captured, not calculated again, while the right to
 * see it is judged by the employee's present sight of its screen.
 */
import type { ClaimAudit } from '@/app/assistant/assistantRecords';
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { isId } from '../replies';
import { sightOf } from '../sight';
import type { Claim } from './claims';

/** The records and checks behind a figure. Null when there is no such claim, and when the employee may not see its records. */
export async function auditOf(db: Database, employee: Employee, claimId: string): Promise<ClaimAudit | null> {
  if (!isId(claimId)) return null;
  // The company is part of the condition, so the id of another company's claim finds nothing.
  const [claim] = await db.query<Claim>('select * from assistant.claims where id = $1 and company_id = $2', [
    claimId,
    employee.company_id,
  ]);
  if (!claim) return null;
  const sight = await sightOf(db, employee, claim.screen);
  // Whoever sees only their own records gets only claims made for them; a claim without an owner
  // is refused too.
  if (!sight || (sight === 'own' && claim.owner_id !== employee.id)) return null;

  // A claim may count more records than it lists: 120 counted with 50 listed is PARTIAL, and the
  // checks then speak of listed records only.
  const isComplete = claim.evidence.length === claim.record_count;
  return {
    claim: {
      label: claim.label,
      value: claim.value,
      unit: claim.unit,
      periodStart: claim.period_start,
      periodEnd: claim.period_end,
      evidenceStatus: isComplete ? 'COMPLETE' : 'PARTIAL',
    },
    definition: { basis: claim.basis },
    retraction: claim.retraction_reason ? { reason: claim.retraction_reason } : null,
    evidence: claim.evidence.map((row, index) => ({
      id: `${claim.id}:${index}`,
      label: row.label,
      effectiveDate: row.day,
      sourceRef: row.source_ref,
      amount: row.amount,
      refTable: row.ref_table,
      refId: row.ref_id,
    })),
    definitionChecks: checksOf(claim, isComplete),
    snapshot: { capturedAt: claim.captured_at },
  };
}

/** Checks on the figure's query: no record counted twice, and none outside the period. */
function checksOf({ evidence, period_start: first, period_end: last }: Claim, isComplete: boolean) {
  // Rows without an id are dropped, so they cannot pass for duplicates of each other. The ids a,
  // null, b, a leave three, of which two differ, and the check fails.
  const ids = evidence.flatMap(({ ref_id }) => ref_id ?? []);
  const record = isComplete ? 'record' : 'listed record';
  const checks = [
    {
      checkName: 'counted_once',
      description: `No ${record} is counted twice`,
      passed: new Set(ids).size === ids.length,
    },
  ];
  // Needs both ends of the period. The first and last day count as inside, and a row without a day
  // passes.
  if (first && last)
    checks.push({
      checkName: 'within_period',
      description: `Every ${record} falls within the period`,
      passed: evidence.every(({ day }) => !day || (day >= first && day <= last)),
    });
  return checks;
}
