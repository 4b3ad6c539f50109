export interface WorkerNames {
  display_name: string | null;
  first_name: string | null;
  last_name: string | null;
  employee_code: string | null;
}

export const WORKER_NAMES = 'employee_code, first_name, last_name, display_name';

/** The worker who serves, as a read of sessions embeds them. */
export const SALESMAN = `salesman:wos_workers!sales_sessions_salesman_worker_id_fkey(${WORKER_NAMES})`;

/** What the worker is called; null for one without any name. */
export const personalName = (worker: WorkerNames | null) =>
  worker?.display_name || [worker?.first_name, worker?.last_name].filter(Boolean).join(' ') || null;

export const workerName = (worker: WorkerNames | null) =>
  personalName(worker) || worker?.employee_code || 'Unknown';
