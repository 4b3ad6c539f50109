/*
 * Turns the demo's user accounts into staff with departments, designations, managers and salaries.
 * EMPLOYEES supplies the person and POSTS the position, joined by login; departments are stored
 * first, then designations, then the workers who refer to both. Ids are derived from names and
 * logins throughout, so rows can point to each other without being read back. The roster, leave
 * and payroll seeds build on these rows and on workerId.
 */
import type { Database } from '../../server/postgres/database';
import type { CompanyName } from '../company/companies';
import { EMPLOYEES } from '../company/employees';
import { day } from '../days';
import { demoId } from '../ids';

/**
 * The company is part of the key because both have departments called Management, Sales and
 * Finance.
 */
const departmentId = (company: CompanyName, name: string) => demoId(`department:${company}:${name}`);
/**
 * Shared with the other workforce seeds, which refer to workers by login alone. A login must thus
 * be unique across companies.
 */
export const workerId = (login: string) => demoId(`worker:${login}`);

/**
 * The head is a login, while under is the name of another department. The parent's id is built
 * with the same company, so a department can't be placed under one of another company.
 */
const DEPARTMENTS: { company: CompanyName; name: string; head: string; under?: string }[] = [
  { company: 'oasis', name: 'Management', head: 'layla' },
  { company: 'oasis', name: 'Sales', head: 'khalid' },
  { company: 'oasis', name: 'Front Desk', head: 'khalid', under: 'Sales' },
  { company: 'oasis', name: 'Finance', head: 'nadia' },
  { company: 'oasis', name: 'Warehouse', head: 'tariq' },
  { company: 'oasis', name: 'Deliveries', head: 'tariq', under: 'Warehouse' },
  { company: 'oasis', name: 'Purchasing', head: 'farah' },
  { company: 'oasis', name: 'People', head: 'hana' },
  { company: 'meridian', name: 'Management', head: 'arjun' },
  { company: 'meridian', name: 'Sales', head: 'arjun' },
  { company: 'meridian', name: 'Finance', head: 'dev' },
];

/**
 * A position as POSTS describes it. Its fields are spread over the employee's record, so a field
 * of the same name there is replaced.
 */
interface Post {
  /**
   * Together with the company it identifies the designation, so people who share a title there
   * should also share level and department.
   */
  title: string;
  level: number;
  /**
   * Has to match a name in DEPARTMENTS for the same company, because the id is computed from it
   * and not looked up.
   */
  department: string;
  /** The login of the manager. */
  under?: string;
  /**
   * A monthly amount: payroll takes it whole as the basic pay of each period and derives housing
   * and overtime from it.
   */
  salary: number;
}

/**
 * Keyed by login. The titles and departments also steer other seeds: the roster chooses shifts by
 * 'Dispatch Coordinator' and by the department's name, and only 'Driver' works in the field.
 */
const POSTS: Record<string, Post> = {
  layla: { title: 'Managing Director', level: 1, department: 'Management', salary: 42000 },
  khalid: { title: 'Sales Manager', level: 2, department: 'Sales', under: 'layla', salary: 18500 },
  sara: { title: 'Senior Sales Consultant', level: 3, department: 'Sales', under: 'khalid', salary: 9500 },
  omar: { title: 'Sales Consultant', level: 4, department: 'Sales', under: 'khalid', salary: 7800 },
  fresh: { title: 'Sales Consultant', level: 4, department: 'Sales', under: 'khalid', salary: 7200 },
  new: { title: 'Sales Trainee', level: 5, department: 'Sales', under: 'sara', salary: 5200 },
  dina: { title: 'Sales Consultant', level: 4, department: 'Sales', under: 'khalid', salary: 7800 },
  reem: { title: 'Receptionist', level: 4, department: 'Front Desk', under: 'khalid', salary: 6500 },
  nadia: { title: 'Accountant', level: 3, department: 'Finance', under: 'layla', salary: 13000 },
  yusuf: { title: 'Cashier', level: 4, department: 'Finance', under: 'nadia', salary: 6200 },
  mona: { title: 'Cashier', level: 4, department: 'Finance', under: 'nadia', salary: 5900 },
  farah: { title: 'Purchaser', level: 3, department: 'Purchasing', under: 'layla', salary: 10500 },
  tariq: { title: 'Warehouse Keeper', level: 3, department: 'Warehouse', under: 'layla', salary: 8900 },
  samir: { title: 'Dispatch Coordinator', level: 4, department: 'Deliveries', under: 'tariq', salary: 6800 },
  imran: { title: 'Driver', level: 4, department: 'Deliveries', under: 'tariq', salary: 4700 },
  bilal: { title: 'Driver', level: 4, department: 'Deliveries', under: 'tariq', salary: 4800 },
  twice: { title: 'Receptionist', level: 4, department: 'Front Desk', under: 'khalid', salary: 4600 },
  hana: { title: 'HR Supervisor', level: 3, department: 'People', under: 'layla', salary: 12500 },
  arjun: { title: 'Managing Director', level: 1, department: 'Management', salary: 310000 },
  priya: { title: 'Sales Consultant', level: 4, department: 'Sales', under: 'arjun', salary: 62000 },
  dev: { title: 'Accountant', level: 3, department: 'Finance', under: 'arjun', salary: 88000 },
  kiran: { title: 'Driver', level: 4, department: 'Sales', under: 'arjun', salary: 28000 },
};

/** The people's places in their company; dina has left. */
export async function seedWorkers(db: Database) {
  await db.insert(
    'wos_departments',
    DEPARTMENTS.map(({ company, name, head, under }) => ({
      id: departmentId(company, name),
      company_id: demoId(`company:${company}`),
      name,
      parent_id: under ? departmentId(company, under) : null,
      head_user_id: demoId(`user:${head}`),
    })),
  );
  // Keeps only employees who have both a post and a company; other accounts, such as one without
  // an employer, don't become workers. Setting the company again in the result tells the compiler
  // that it is present.
  const workers = EMPLOYEES.flatMap((person) => {
    const post = POSTS[person.login];
    return post && person.company ? [{ ...person, ...post, company: person.company }] : [];
  });
  const designationId = (company: CompanyName, title: string) => demoId(`designation:${company}:${title}`);
  // The map keeps one row per designation although several people hold it: two drivers of one
  // company give the same id, and the later entry replaces the first. The code is made of the
  // title's capitals, so 'Senior Sales Consultant' becomes SSC and 'HR Supervisor' HRS.
  const designations = new Map(
    workers.map(({ company, title, level, department }) => [
      designationId(company, title),
      {
        id: designationId(company, title),
        company_id: demoId(`company:${company}`),
        name: title,
        code: title.replace(/[^A-Z]/g, ''),
        level,
        department_id: departmentId(company, department),
        work_mode: title === 'Driver' ? 'field' : 'onsite',
      },
    ]),
  );
  await db.insert('wos_designations', [...designations.values()]);
  await db.insert(
    'wos_workers',
    workers.map((worker, index) => {
      // The first word is the first name and everything after it the last name; a name of one word
      // leaves the last name empty.
      const [firstName, ...lastNames] = worker.name.split(' ');
      const employed = worker.status !== 'inactive';
      // Joining dates are 37 days apart in list order: 900 days ago for the first worker, 530 for
      // the eleventh. The 25th would still have joined 12 days ago, but a 26th would join in the
      // future. Payroll skips periods that begin before this date.
      const joined = day(900 - index * 37);
      // The number in the employee code runs on across companies, and its last three digits decide
      // the days off in the roster, so reordering EMPLOYEES moves them. Title and department are
      // stored as text besides their ids, because the roster compares the text. Somebody who has
      // left keeps the row but is inactive, with a last day 30 days ago, and gets no roster,
      // balance or salary.
      return {
        id: workerId(worker.login),
        company_id: demoId(`company:${worker.company}`),
        user_id: demoId(`user:${worker.login}`),
        employee_code: `${worker.company === 'oasis' ? 'OAS' : 'MHG'}-${String(index + 1).padStart(3, '0')}`,
        first_name: firstName,
        last_name: lastNames.join(' '),
        display_name: worker.name,
        email: `${worker.login}@${worker.company}.example`,
        phone: worker.phone,
        department_id: departmentId(worker.company, worker.department),
        designation_id: designationId(worker.company, worker.title),
        reporting_manager_id: worker.under ? workerId(worker.under) : null,
        status: employed ? 'active' : 'terminated',
        employment_status: employed ? 'active' : 'terminated',
        is_active: employed,
        joining_date: joined,
        last_working_date: employed ? null : day(30),
        position: worker.title,
        department: worker.department,
        basic_salary: worker.salary,
        hire_date: joined,
        employment_type: 'full_time',
        city: worker.company === 'oasis' ? 'Dubai' : 'Bengaluru',
      };
    }),
  );
}
