/*
 * Seeds the database with a small company for tests and points the app's company, user and
 * timezone at it. The ids that come back let a test add or change rows around that start.
 * `inDubai` turns a wall-clock time into the UTC instant four hours earlier, so "2025-03-10 22:00"
 * becomes 18:00 UTC the same day.
 */
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { setTenantTimezone } from '@/app/company/tenantClock';

export const SHOWROOM = { latitude: 25.1312, longitude: 55.2296 };

/** A company in Dubai with a fenced site and a night shift. Sara works there; Hana and Layla decide leave, and Hana is signed in. */
export async function openTestCompany() {
  // Ids are made up front, so that rows can name each other and the caller gets them without
  // reading anything back.
  const [company, role, site, night, annual] = [newId(), newId(), newId(), newId(), newId()];
  const [worker, sara, hana, layla] = [newId(), newId(), newId(), newId()];
  const company_id = company;
  await insert('companies', [{ id: company, company_name: 'Test Company', timezone: 'Asia/Dubai' }]);
  await insert('roles', [{ id: role, company_id, name: 'supervisor' }]);
  // This permission hangs on the role, which Hana and Layla have and Sara lacks.
  await insert('mobile_screen_permissions', [
    { company_id, role_id: role, screen_name: 'leavelist', can_approve: true },
  ]);
  await insert('users', [
    { id: sara, company_id, email: 'sara@test.example' },
    { id: hana, company_id, email: 'hana@test.example', role_id: role },
    { id: layla, company_id, email: 'layla@test.example', role_id: role },
  ]);
  await sql('insert into internal.wos_attendance_rules (company_id, geofence_enabled) values ($1, true)', [
    company,
  ]);
  await insert('wos_work_locations', [
    { id: site, company_id, name: 'Showroom', ...SHOWROOM, geo_fence_radius_meters: 150 },
  ]);
  // The end is earlier than the start: the shift runs past midnight and lasts nine hours.
  await insert('wos_shifts', [
    { id: night, company_id, name: 'Night', code: 'N', start_time: '22:00', end_time: '07:00' },
  ]);
  await insert('wos_leave_types', [{ id: annual, company_id, name: 'Annual', code: 'AL', annual_quota: 30 }]);
  // The profile has no email, so only `user_id` ties it to Sara's login. Tests that match by
  // address set one themselves.
  await insert('wos_workers', [
    {
      id: worker,
      company_id,
      user_id: sara,
      employee_code: 'E-1',
      first_name: 'Sara',
      work_location_id: site,
    },
  ]);
  setCompanyContext(company);
  setUserContext(hana);
  // Has to agree with the company's row above and with the fixed +04:00 in `inDubai`.
  setTenantTimezone('Asia/Dubai');
  /** The keys of a row that is about Sara. */
  const hers = { company_id, worker_id: worker };
  return { company, role, site, night, annual, worker, sara, hana, layla, hers };
}

export type TestCompany = Awaited<ReturnType<typeof openTestCompany>>;

/** An instant on the company's clock, such as "2025-03-10 22:00". */
export const inDubai = (wallClock: string) => new Date(`${wallClock.replace(' ', 'T')}+04:00`).toISOString();
