import type { ApprovalPriority } from '@/approvals/approvalPriority';
import type { Requester } from '@/approvals/requester';

/** A row of `inbox_items`: a notice to one employee, which may ask for an action. */
export interface InboxItemRecord {
  id: string;
  company_id: string;
  user_id: string;
  source_user_id: string | null;
  type: string;
  title: string;
  message: string | null;
  description: string | null;
  entity_type: string | null;
  entity_id: string | null;
  /** 1 high, 2 medium, anything else low. */
  priority: number | null;
  action_required: boolean;
  action_type: string | null;
  /** "unread", "read", "archived", "acted" or "dismissed"; only "unread" counts as unread. */
  status: string | null;
  read_at: string | null;
  archived_at: string | null;
  acted_at: string | null;
  created_at: string;
  metadata: Record<string, unknown> | null;
}

/** A button that an entry offers. */
export interface InboxAction {
  label: string;
  type: string;
  variant: 'primary' | 'success' | 'danger' | 'neutral';
  icon?: string;
}

/** One entry of the inbox: a notice, or an approval step that waits for the user. */
export interface InboxItem {
  id: string;
  /** "approval", "task", "alert", "followup", "notification", "customer_assigned" or another text. */
  type: string;
  title: string;
  description: string;
  priority: ApprovalPriority;
  isRead: boolean;
  isActionable?: boolean;
  isArchived?: boolean;
  createdAt: string;
  /** The record that the entry is about. */
  context?: {
    entityType?: string;
    entityId?: string | null;
    entityNumber?: string;
    customerName?: string;
    amount?: number | null;
    currency?: string | null;
    supplierName?: string;
    dueDate?: string;
    status?: string;
  };
  actions: InboxAction[];
  sourceAction?: { entityType?: string; entityId?: string | null; availableTransitions: string[] };
  metadata?: Record<string, unknown> | null;
  isWorkflowApproval?: boolean;
  instanceId?: string;
  stepId?: string;
  submittedBy?: Requester;
  runtime?: { band: string; why?: string[]; executable?: boolean; deniedReason?: string };
}

export interface InboxActionResult {
  success: boolean;
  message?: string;
  /** What a failure came of. */
  cause?: unknown;
}
