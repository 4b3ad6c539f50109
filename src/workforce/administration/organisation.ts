/** No screen uses this file yet. */

import { getCurrentUserId } from '@/app/backend/client';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { requireCompany } from '@/app/backend/ownCompany';
import { listRows } from '../companyRows';
import type {
  ComplianceAlertRecord,
  DepartmentRecord,
  DesignationRecord,
  EngagementTypeRecord,
  WorkerRecord,
  WorkLocationRecord,
} from '../records';
import { activeList, creator, type Fields, type PlainRow, touched, updater } from './operations';

/**
 * The stamp is spread after the caller's fields, so a created_by or updated_by passed in is
 * replaced by the signed-in user. It is a function because the user has to be read at each call,
 * not when the module loads.
 */
const insertWorker = creator<WorkerRecord>('wos_workers', () => ({
  created_by: getCurrentUserId(),
  updated_by: getCurrentUserId(),
}));

/**
 * Turns the database's refusal of a taken code into a message that a user can act on. The check is
 * left to the database, so two people hiring under the same code at once can't both succeed.
 */
export const createWorker = (companyId: string, fields: Fields<WorkerRecord>) =>
  insertWorker(companyId, fields).catch((error) => {
    // A duplicate is recognised by the error itself or, failing that, by the words of its message.
    // Other errors, such as a lost connection, go on unchanged.
    if (!isDuplicate(error) && !/duplicate|unique/.test(messageOf(error))) throw error;
    throw new Error(`Employee code "${fields.employee_code}" already exists. Please use a different code.`);
  });

export const updateWorker = updater<WorkerRecord>('wos_workers', () => ({
  ...touched(),
  updated_by: getCurrentUserId(),
}));

/**
 * Retires the worker instead of removing the row, so records that refer to it keep their worker.
 * Both fields are set because lists filter on is_active, while the status tells why the worker is
 * gone.
 */
export async function deleteWorker(id: string) {
  await updater('wos_workers', touched)(id, { is_active: false, status: 'terminated' });
}

export const getDepartments = activeList<DepartmentRecord>('wos_departments');
export const createDepartment = creator<DepartmentRecord>('wos_departments');
export const updateDepartment = updater<DepartmentRecord>('wos_departments', touched);

/**
 * The row stays, so workers of the department keep a valid department_id; only the list of active
 * departments loses it.
 */
export async function deleteDepartment(id: string) {
  await updater('wos_departments')(id, { is_active: false });
}

export const getDesignations = activeList<DesignationRecord>('wos_designations', 'level');
export const createDesignation = creator<DesignationRecord>('wos_designations');
export const updateDesignation = updater<DesignationRecord>('wos_designations', touched);

/**
 * PostgREST returns an embedded count as a list with one object, for example [{ count: 2 }], not
 * as a plain number.
 */
type Counted = DesignationRecord &
  Record<'workers' | 'tasks' | 'responsibilities' | 'kpis', { count: number }[] | null>;

/**
 * Reads the designations and their four counts in one request, highest in rank first where level 1
 * is the top, then flattens the counts.
 */
export async function getDesignationsExtended(companyId: string) {
  const columns = `*, department:department_id(*), reports_to_designation:reports_to_designation_id(id, name, code, level),
    workers:wos_workers(count), tasks:wos_designation_tasks(count),
    responsibilities:wos_designation_responsibilities(count), kpis:wos_designation_kpis(count)`;
  const designations = await activeList<Counted>('wos_designations', 'level', columns)(companyId);
  // Takes the raw lists out of the row and puts plain numbers in their place: [{ count: 2 }]
  // becomes 2, and null or an empty list becomes 0.
  return designations.map(({ workers, tasks, responsibilities, kpis, ...designation }) => ({
    ...designation,
    employee_count: workers?.[0]?.count ?? 0,
    task_count: tasks?.[0]?.count ?? 0,
    responsibility_count: responsibilities?.[0]?.count ?? 0,
    kpi_count: kpis?.[0]?.count ?? 0,
  }));
}

export const getWorkLocations = activeList<WorkLocationRecord>('wos_work_locations');
export const createWorkLocation = creator<WorkLocationRecord>('wos_work_locations');
export const updateWorkLocation = updater<WorkLocationRecord>('wos_work_locations');

export const getEngagementTypes = activeList<EngagementTypeRecord>('wos_engagement_types');
export const getSkills = activeList('wos_skills');
export const createSkill = creator('wos_skills');
export const getCertifications = activeList('wos_certifications');
export const createCertification = creator('wos_certifications');

/**
 * All contracts of the worker whatever their state, the one with the latest start first.
 */
export const getWorkerContracts = async (workerId: string) =>
  listRows<PlainRow>('wos_contracts', requireCompany(), {
    equal: { worker_id: workerId },
    order: 'start_date',
    descending: true,
  });
export const createContract = creator('wos_contracts');

/**
 * The column names are built from the status: "resolved" stamps resolved_by and resolved_at. Each
 * step has its own pair, so resolving an alert keeps the record of who acknowledged it. A change
 * with another status, or with none, adds no stamp. A new status handled here needs columns named
 * in the same way.
 */
export const updateComplianceAlert = updater<ComplianceAlertRecord>('wos_compliance_alerts', ({ status }) =>
  status === 'acknowledged' || status === 'resolved'
    ? { [`${status}_by`]: getCurrentUserId(), [`${status}_at`]: nowIso() }
    : {},
);
