/** What waits for the employee, as the assistant service ranks it. */
export interface WorkItem {
  /** "approval", "task", "sop_execution", "commitment", "followup" or another kind, which is shown by name. */
  source: string;
  /** The source record's id; of an approval, its step. */
  source_id: string;
  title: string;
  why: string[];
  /** "critical", "high", "medium", "normal" or "unranked". */
  band: string;
  rank: number;
  due_at: string | null;
  /** Whether the employee may act on it now. */
  executable: boolean;
  authorization?: { denied_reason?: string | null };
  capability?: string | null;
  matched_rule?: string | null;
  status: string;
  /** Of a guided procedure's run, the procedure. */
  sop_key?: string;
  linked_entity_type?: string | null;
  linked_entity_id?: string | null;
  commercial?: {
    reference?: string;
    counterparty?: string;
    amount: number | null;
    /** The company's own where it is null. */
    currency: string | null;
  } | null;
}

export interface Mission {
  work_items: WorkItem[];
  priority_item?: WorkItem | null;
  capability_groups: { capability: string | null; pending: number; urgent: number }[];
  /** The priority policy that ranked the work; without one the order means nothing. */
  ranked_by: { version: number } | null;
  counts: { work: number; not_executable: number };
}

export interface NextBestAction {
  kind: 'approval' | 'sop_execution' | 'commitment' | 'follow_up';
  subject_type: string;
  subject_id: string;
  title: string;
}

export interface InsightAction {
  action_type: 'navigate' | 'run_query';
  label: string;
  route?: string;
  params?: Record<string, unknown>;
  query?: string;
  primary?: boolean;
}

/** A post of the employee's insight feed. */
export interface InsightDeckItem {
  id: string;
  company_id: string;
  category: string;
  severity: string;
  impact_rank: number;
  title: string;
  narrative: string;
  supporting_data: { metric?: unknown; [key: string]: unknown } | null;
  action_options: InsightAction[];
  citation_count: number;
  /** The audit of each figure, by the figure's name. */
  claim_ids: Record<string, string>;
  status: string;
  generated_at: string;
  expires_at: string;
  agents_involved: string[] | null;
  source_type: string;
  snoozed_until: string | null;
  subject_type: string;
  subject_id: string;
  social?: {
    i_appreciated: boolean;
    i_saved: boolean;
    comments_allowed: boolean;
    appreciate_count: number;
    comment_count: number;
    follower_count: number;
    follower_names: string[];
  };
  thread?: Record<string, unknown>;
  journey?: Record<string, unknown>;
}

export interface InsightDeck {
  items: InsightDeckItem[];
  count: number;
}

export interface FeedComment {
  id: string;
  author_name: string;
  created_at: string;
  content: string;
}

/** A record behind a figure. */
export interface ClaimEvidence {
  id: string;
  /** Set where the row belongs under a grouping row. */
  parentId?: string | null;
  label: string;
  effectiveDate?: string | null;
  sourceRef?: string | null;
  amount?: number | null;
  refTable?: string | null;
  refId?: string | null;
}

/** Where a figure comes from. */
export interface ClaimAudit {
  claim: {
    label: string;
    value: number;
    unit: string;
    periodStart?: string | null;
    periodEnd?: string | null;
    /** "COMPLETE", or "PARTIAL" where the evidence is a sample. */
    evidenceStatus: string;
  };
  definition?: { basis: string };
  retraction: { reason: string } | null;
  evidence: ClaimEvidence[];
  definitionChecks: { checkName: string; description?: string; passed: boolean }[];
  snapshot: { capturedAt: string } | null;
}

/** One thing that the employee's role may or may not do. */
export interface CapabilityGrant {
  capability: string;
  label: string;
  resolution?: {
    allowed?: boolean;
    authority_limit?: number | null;
    scope?: { label?: string } | null;
    denied_reason?: string | null;
  };
}

export interface Authority {
  configured?: boolean;
  note?: string;
  profile?: {
    profile?: { purpose?: string } | null;
    responsibilities?: { key: string; outcome_statement?: string; name?: string }[];
  };
  capabilities?: { capabilities?: CapabilityGrant[]; note?: string };
  policy?: { configured?: boolean; policy?: { version?: number | string } | null };
}

/** A published guided procedure. */
export interface SopRow {
  id: string;
  sop_key: string;
  version: number;
  title: string;
  description: string | null;
  steps: SopStep[];
  expected_minutes: number | null;
  allowed_ai_skills: string[] | null;
}

export interface SopStep {
  key: string;
  title: string;
  help?: string | null;
  kind?: string;
  /** "note" and "value" need a typed text, "photo" a photo where the step is required. */
  evidence?: string | null;
  required?: boolean;
}

export interface SopStepState {
  status: 'pending' | 'done' | 'skipped';
  value?: string | null;
  evidence_url?: string | null;
}

/** One run of a guided procedure. */
export interface SopExecution {
  id: string;
  /** "in_progress", "completed", or another that counts as ended. */
  status: string;
  /** The steps as they were when it began. */
  steps_snapshot: SopStep[];
  /** By step key; a step without one is pending. */
  step_states: Record<string, SopStepState>;
}

export interface SopReply {
  ok: boolean;
  execution?: SopExecution;
  error?: string;
}
