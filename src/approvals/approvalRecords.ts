/** Whom one entry of a level names. Entries of other types name nobody. */
export interface ApproverSpec {
  type: 'user' | 'role' | 'reporting_manager' | 'department_head' | (string & {});
  user_id?: string | null;
  role_name?: string | null;
}

export interface ApprovalLevel {
  level: number;
  name?: string | null;
  approvers?: ApproverSpec[] | null;
  /** Approvals that close the level; 1 when missing or 0. */
  required_approvals?: number | null;
  timeout_hours?: number | null;
}

/** A row of `approval_rules`. Rules are maintained outside the app. */
export interface ApprovalRuleRecord {
  id: string;
  company_id: string;
  name: string;
  conditions: { field: string; value: unknown }[] | null;
  levels: ApprovalLevel[] | null;
  notify_on_submit: boolean | null;
  allow_self_approval: boolean | null;
  require_comments: boolean | null;
  is_active: boolean;
  priority: number;
}

/** What an approver reads of the request. Other writers put the number under `entity_number` or `entityNumber`. */
export interface ApprovalSummary {
  title?: string;
  amount?: number | null;
  currency?: string | null;
  description?: string | null;
  document_number?: string | null;
  entity_number?: string | null;
  entityNumber?: string | null;
}

/** A row of `approval_instances`: one request on its way through the levels. */
export interface ApprovalInstanceRecord {
  id: string;
  company_id: string;
  source_type: string;
  source_id: string | null;
  rule_id: string | null;
  rule_name: string;
  status: string;
  current_level: number;
  total_levels: number;
  summary: ApprovalSummary | null;
  metadata: Record<string, unknown> | null;
  submitted_by: string | null;
  submitted_at: string;
  completed_at: string | null;
  final_action: string | null;
}

export type Decision = 'approve' | 'reject';

/** One decision, as its step keeps it. */
export interface ApprovalActionRecord {
  actor: string;
  actorName: string;
  action: Decision;
  comment?: string;
  timestamp: string;
}

/** A row of `approval_steps`: one level that the request has reached. */
export interface ApprovalStepRecord {
  id: string;
  instance_id: string;
  level: number;
  level_name: string | null;
  assigned_to: string[] | null;
  status: string;
  required_approvals: number;
  current_approvals: number;
  actions: ApprovalActionRecord[] | null;
  assigned_at: string;
  due_at: string | null;
  completed_at: string | null;
}
