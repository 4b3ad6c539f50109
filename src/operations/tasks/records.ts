/**
 * Describes the rows that the task code reads and writes, with their fields named as the columns
 * are. Some records also carry people, whom the queries embed by following a foreign key under an
 * alias such as `creator` or `uploader`. Nothing here is checked at run time, since `readOne`
 * merely casts its answer, so a field must change together with the query that selects it.
 */
interface Person {
  id: string;
  name: string | null;
}

export type TaskStatus = 'todo' | 'in_progress' | 'done' | 'cancelled';

/** A row of `tasks`. */
export interface TaskRecord {
  id: string;
  company_id: string;
  title: string;
  description: string | null;
  /** A `TaskStatus`, or whatever another writer has put there, such as "pending". */
  status: string;
  /** "low", "medium" or "high". */
  priority: string | null;
  /**
   * A task without a date is never overdue, because a comparison with null matches no row.
   */
  due_date: string | null;
  assigned_to: string | null;
  assigned_by: string | null;
  created_by: string | null;
  task_type: string | null;
  entity_type: string | null;
  entity_id: string | null;
  metadata: Record<string, unknown>;
  /**
   * Set by `deleteTask`. The lists built on `tasksOf` leave such rows out.
   */
  is_deleted: boolean;
  created_at: string;
}

/**
 * A task with its people. The backend sends null for a missing person, and `toTask` drops that
 * key, so test for an absent property here.
 */
export interface Task extends TaskRecord {
  assignee?: Person & { email: string };
  creator?: Person;
}

/**
 * Has a number for each known status, 0 included. A task whose status is something else, such as
 * "pending", has no place in it.
 */
export type TaskCounts = Record<TaskStatus, number>;

export interface TaskActivityRecord {
  id: string;
  task_id: string;
  activity_type: string;
  comment: string | null;
  created_by: string | null;
  created_at: string;
  /**
   * The user that `created_by` refers to, embedded by the query.
   */
  creator: Person | null;
}

export interface TaskChecklistItemRecord {
  id: string;
  task_id: string;
  item_text: string;
  is_required: boolean;
  /**
   * Counts from 0 within a task. It isn't unique: items added at the same moment can share a
   * number.
   */
  sort_order: number;
  is_completed: boolean;
  /**
   * Written together with `is_completed`: a time when ticked, null when unticked.
   */
  completed_at: string | null;
}

export interface TaskCommentRecord {
  id: string;
  company_id: string;
  task_id: string;
  content: string;
  parent_comment_id: string | null;
  mentions: unknown[];
  /**
   * Set by `updateTaskComment` at each edit, and not set back by it.
   */
  is_edited: boolean;
  user_id: string | null;
  created_at: string;
  updated_at: string;
  user: Person | null;
}

export interface TaskAttachmentRecord {
  id: string;
  company_id: string;
  task_id: string;
  file_name: string;
  file_size: number | null;
  file_type: string | null;
  /** In the bucket "task-attachments". */
  storage_path: string | null;
  uploaded_by: string | null;
  created_at: string;
  uploader: Person | null;
}

export interface TaskTemplateRecord {
  id: string;
  company_id: string;
  name: string;
  task_type: string | null;
  category: string | null;
  is_active: boolean;
}

/** A written procedure of the company; the assistant's guided ones are `SopRow`. */
export interface OperatingProcedureRecord {
  id: string;
  company_id: string;
  title: string;
  category: string | null;
  department: string | null;
  is_current: boolean;
  is_archived: boolean;
}

/** A row of `task_trigger_rules`. Only the backend reads what a rule says. */
export interface TaskTriggerRuleRecord {
  id: string;
  company_id: string;
  rule_name: string;
  description: string | null;
  trigger_event: string;
  entity_type: string;
  condition_json: object | null;
  task_template_id: string | null;
  custom_task_config: object | null;
  auto_assign_to_role_id: string | null;
  auto_assign_to_user_id: string | null;
  delay_hours: number | null;
  due_date_offset_hours: number | null;
  is_active: boolean | null;
}

export interface RoleRecord {
  id: string;
  name: string;
  display_name: string | null;
}

export interface AssignableUser extends Person {
  email: string;
  /**
   * The key is required though its value may be undefined, so code that builds a user has to say
   * that the role is missing.
   */
  role_name: string | undefined;
}
