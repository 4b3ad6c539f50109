/** The rows of the `wos_` tables. Dates are "YYYY-MM-DD", instants ISO text, clock times "HH:MM" with or without seconds. */
export interface CompanyRow {
  id: string;
  company_id: string;
}

/** What a list shows of the worker that a row is about. */
export type WorkerName = Pick<WorkerRecord, 'id' | 'first_name' | 'last_name' | 'employee_code'>;

/**
 * The columns are always there, while the members marked `?` are related rows that exist only if
 * the read asked for them. They can be null as well, when the row has no such relation.
 */
export interface WorkerRecord extends CompanyRow {
  /**
   * Nullable, so a worker can be on file without a user.
   */
  user_id: string | null;
  employee_code: string | null;
  first_name: string | null;
  last_name: string | null;
  display_name: string | null;
  worker_type: string | null;
  email: string | null;
  phone: string | null;
  photo_url: string | null;
  department_id: string | null;
  designation_id: string | null;
  work_location_id: string | null;
  reporting_manager_id: string | null;
  /** "active", "on_leave", "probation", "notice_period", "suspended" or "terminated". */
  status: string;
  employment_status: string;
  is_active: boolean;
  /**
   * Can be missing as well as null. The designation carries a `work_mode` of its own.
   */
  work_mode_override?: string | null;
  joining_date: string | null;
  last_working_date: string | null;
  department?: Pick<DepartmentRecord, 'id' | 'name'> | null;
  designation?: Pick<DesignationRecord, 'id' | 'name' | 'work_mode'> | null;
  work_location?: Site | null;
  engagement_type?: EngagementTypeRecord | null;
  reporting_manager?: WorkerName | null;
}

export interface DepartmentRecord extends CompanyRow {
  name: string;
  parent_id: string | null;
  head_user_id: string | null;
  is_active: boolean;
}

export interface DesignationRecord extends CompanyRow {
  name: string;
  code: string | null;
  level: number;
  reports_to_designation_id: string | null;
  department_id: string | null;
  work_mode?: string | null;
  is_active: boolean;
}

/** A place that a distance is measured to. */
export interface Site {
  id: string;
  name: string;
  /**
   * Without both coordinates no distance can be measured, so check them for null and not for
   * falsiness: 0 is a valid latitude and longitude.
   */
  latitude: number | null;
  longitude: number | null;
  geo_fence_radius_meters: number | null;
}

/**
 * `id` comes from both parents with the same type, so a work location can be passed wherever a
 * `Site` is wanted.
 */
export interface WorkLocationRecord extends CompanyRow, Site {
  location_type: string | null;
  is_active: boolean;
}

/** A row of a company's set-up, whose code is unique within the company. */
interface Coded extends CompanyRow {
  name: string;
  code: string;
  is_active: boolean;
}

export interface EngagementTypeRecord extends Coded {
  pay_basis: 'monthly' | 'hourly' | 'daily' | 'piece_rate';
  requires_shift: boolean;
  requires_output_tracking: boolean;
}

/**
 * `start_time` and `end_time` are clock times without a date. They make instants only together
 * with a work date, such as that of a roster assignment.
 */
export interface ShiftRecord extends Coded {
  start_time: string;
  end_time: string;
  overnight: boolean;
  break_duration_minutes: number;
  grace_period_minutes: number | null;
  color: string | null;
  /**
   * Filled by `getShifts`. The type promises no more than `id` and `company_id` of a break, so its
   * times cannot be read without widening this.
   */
  breaks?: CompanyRow[];
}

/**
 * The part of a shift that `getRosterAssignments` joins to its rows, apart from the colour. A
 * field added here has to be added to that column list too, or it will be undefined at run time.
 */
export type ShiftTimes = Pick<ShiftRecord, 'id' | 'name' | 'start_time' | 'end_time'>;

/**
 * Plans one worker for one date. `shift_id` and `is_off` are independent and both nullable, so a
 * row may hold neither a shift nor a day off; the schedule counts such a day as "Unset".
 */
export interface RosterAssignmentRecord extends CompanyRow {
  roster_id: string | null;
  worker_id: string;
  work_date: string;
  shift_id: string | null;
  is_off: boolean | null;
  off_reason: string | null;
  notes: string | null;
  work_location_id: string | null;
  shift?: (ShiftTimes & Pick<ShiftRecord, 'color'>) | null;
}

export interface AttendanceEventRecord extends CompanyRow {
  worker_id: string;
  /**
   * Stored in lower case, such as "in", whereas the app's `PunchType` is written "IN" and "OUT".
   */
  event_type: string;
  /**
   * The moment at which the punch was sent off, taken before any question to the user, and not the
   * moment of storing.
   */
  event_time: string;
  latitude: number | null;
  longitude: number | null;
  location_accuracy_meters: number | null;
  photo_url?: string | null;
  source: string | null;
  work_mode_applied: string | null;
  /**
   * While true, a punch outside the geofence is held back from the day's hours. Setting it to
   * false lets the punch count.
   */
  geofence_enforced: boolean;
  geofence_distance_meters: number | null;
  /**
   * Null means not known, which is not the same as outside; compare with `false` to find punches
   * that were outside.
   */
  is_within_geofence: boolean | null;
  work_location_id: string | null;
}

/**
 * Shared by the daily rows and the corrections, so a worker can request any status that a day can
 * have.
 */
export type DailyStatus = 'present' | 'absent' | 'late' | 'half_day' | 'leave' | 'week_off' | 'holiday';

export interface AttendanceDailyRecord extends CompanyRow {
  worker_id: string;
  work_date: string;
  status: DailyStatus;
  first_in: string | null;
  last_out: string | null;
  /**
   * In hours, not minutes: in at 09:00 and out at 18:00 gives 9.
   */
  total_hours: number | null;
  overtime_hours: number | null;
  is_regularized: boolean;
  shift?: ShiftTimes | null;
}

/**
 * Serves corrections and leave applications alike. The other tables here type their status as
 * plain text or with a union of their own.
 */
type RequestStatus = 'pending' | 'approved' | 'rejected' | 'cancelled';

/**
 * Asks for a day to be changed. The requested values stand beside the decision and do not
 * overwrite the daily row by themselves.
 */
export interface AttendanceCorrectionRequestRecord extends CompanyRow {
  worker_id: string;
  work_date: string;
  requested_status: DailyStatus;
  requested_first_in: string | null;
  requested_last_out: string | null;
  requested_break_minutes: number;
  reason: string;
  status: RequestStatus;
  requested_by: string | null;
  decided_by: string | null;
  decided_at: string | null;
  decision_note: string | null;
  /**
   * Nullable, so rely on `worker_id` and `work_date` to tell which day is meant.
   */
  attendance_daily_id: string | null;
  created_at: string;
}

export interface LeaveTypeRecord extends Coded {
  color: string | null;
  is_paid: boolean | null;
  annual_quota: number;
  is_encashable: boolean;
  min_days_notice: number | null;
}

/**
 * The balance of one worker for one leave type in one year. The four amounts are nullable, so sums
 * need a fallback for null.
 */
export interface LeaveBalanceRecord extends CompanyRow {
  worker_id: string;
  leave_type_id: string;
  year: number;
  opening_balance: number | null;
  accrued: number | null;
  used: number | null;
  current_balance: number | null;
}

export interface LeaveApplicationRecord extends CompanyRow {
  worker_id: string;
  leave_type_id: string;
  start_date: string;
  end_date: string;
  total_days: number;
  is_half_day: boolean;
  half_day_type: string | null;
  reason: string | null;
  status: RequestStatus;
  approver_id: string | null;
  approved_at: string | null;
  rejection_reason: string | null;
  created_at: string;
  worker?: WorkerName | null;
  leave_type?: Pick<LeaveTypeRecord, 'id' | 'name' | 'code' | 'color'> | null;
}

export interface HolidayRecord extends CompanyRow {
  holiday_date: string;
}

/**
 * The type does not tie the percentage columns to `calculation_type`: even for "percentage" they
 * have to be checked for null.
 */
export interface SalaryComponentRecord extends Coded {
  component_type: 'earning' | 'deduction';
  calculation_type: 'fixed' | 'percentage' | 'formula';
  percentage_of: string | null;
  percentage_value: number | null;
  is_prorated: boolean;
  display_order: number;
}

/**
 * Unlike the amounts on payroll entries, no number here is nullable, so they can go into a
 * calculation without a fallback.
 */
export interface CompensationRuleRecord extends Coded {
  pay_frequency: string;
  applicable_worker_types: string[];
  standard_hours_per_day: number;
  standard_days_per_week: number;
  standard_days_per_month: number;
  ot_threshold_hours_daily: number;
  ot_rate_multiplier: number;
  double_ot_threshold_hours: number;
  double_ot_rate_multiplier: number;
  holiday_rate_multiplier: number;
  weekend_rate_multiplier: number;
  late_grace_minutes: number;
}

export interface WorkerSalaryRecord extends CompanyRow {
  worker_id: string;
  status: string;
  effective_from: string;
  /**
   * Two levels deep: the outer row links the salary to a component, and `component` is the
   * definition with its name and type.
   */
  components?: (CompanyRow & { component: SalaryComponentRecord })[];
}

export interface PayrollPeriodRecord extends CompanyRow {
  name: string | null;
  start_date: string;
  end_date: string;
  pay_date: string | null;
  status: string;
  /**
   * Periods and entries refer to each other. Both sides are optional, so a read can start from
   * either one and fill only the direction it needs.
   */
  entries?: PayrollEntryRecord[];
}

/**
 * The pay of one worker. Its totals and day counts may be null, which should not be shown as a
 * computed zero.
 */
export interface PayrollEntryRecord extends CompanyRow {
  payroll_period_id: string | null;
  worker_id: string;
  status: string;
  total_earnings: number | null;
  total_deductions: number | null;
  net_salary: number | null;
  paid_at: string | null;
  working_days: number | null;
  present_days: number | null;
  leave_days: number | null;
  overtime_hours: number | null;
  payment_mode: string | null;
  payment_reference: string | null;
  /** Those whose `componentId` begins with "__" are adjustments without a row among `components`. */
  component_breakdown:
    | { componentId?: unknown; componentType?: string; name?: string; amount?: unknown }[]
    | null;
  period?: PayrollPeriodRecord | null;
  components?: PayrollEntryComponentRecord[];
}

/**
 * Has no `id` and its `component_id` may be null, so neither can serve as a sure key in a list.
 */
interface PayrollEntryComponentRecord {
  component_id: string | null;
  component_type: string;
  amount: number | null;
  /**
   * The name can be absent in two ways, through a null object or an object without `name`.
   */
  calculation_details: { name?: string } | null;
}

export interface AdvanceRecord extends CompanyRow {
  worker_id: string;
  status: string;
  approved_by: string | null;
  approved_at: string | null;
}

export interface ComplianceAlertRecord extends CompanyRow {
  /**
   * Null for an alert that is tied to no worker; `worker` then has nothing to show either.
   */
  worker_id: string | null;
  alert_category: string | null;
  priority: string;
  status: string;
  title: string;
  description: string | null;
  due_date: string | null;
  created_at: string;
  acknowledged_by: string | null;
  acknowledged_at: string | null;
  resolved_by: string | null;
  resolved_at: string | null;
  worker?: WorkerName | null;
}
