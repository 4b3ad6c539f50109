import type { CompanyName } from './companies';

export interface Employee {
  /** The part of the e-mail before the @, and of the ids. */
  login: string;
  name: string;
  /** Nobody's employee where it is missing. */
  company?: CompanyName;
  role?: string;
  phone: string;
  /** Differs from "active" for an account that was switched off. */
  status?: string;
  /** Set where the sign-in belongs to another login's identity, or to none yet. */
  identity?: string | null;
}

/** Everybody who can sign in. */
export const EMPLOYEES: Employee[] = [
  { login: 'sara', name: 'Sara Haddad', company: 'oasis', role: 'salesperson', phone: '+971 50 555 0111' },
  { login: 'omar', name: 'Omar Farouk', company: 'oasis', role: 'salesperson', phone: '+971 55 555 0112' },
  {
    login: 'reem',
    name: 'Reem Al Suwaidi',
    company: 'oasis',
    role: 'receptionist',
    phone: '+971 50 555 0113',
  },
  {
    login: 'khalid',
    name: 'Khalid Mansour',
    company: 'oasis',
    role: 'sales_manager',
    phone: '+971 50 555 0114',
  },
  { login: 'layla', name: 'Layla Al Hashimi', company: 'oasis', role: 'admin', phone: '+971 50 555 0115' },
  { login: 'yusuf', name: 'Yusuf Rahman', company: 'oasis', role: 'cashier', phone: '+971 56 555 0116' },
  { login: 'nadia', name: 'Nadia Costa', company: 'oasis', role: 'accountant', phone: '+971 52 555 0117' },
  { login: 'tariq', name: 'Tariq Siddiqui', company: 'oasis', role: 'warehouse', phone: '+971 54 555 0118' },
  { login: 'bilal', name: 'Bilal Khan', company: 'oasis', role: 'driver', phone: '+971 58 555 0119' },
  { login: 'hana', name: 'Hana Ibrahim', company: 'oasis', role: 'hr_supervisor', phone: '+971 50 555 0120' },
  { login: 'farah', name: 'Farah Qasim', company: 'oasis', role: 'purchaser', phone: '+971 52 555 0126' },
  { login: 'samir', name: 'Samir Darwish', company: 'oasis', role: 'dispatcher', phone: '+971 55 555 0127' },
  { login: 'imran', name: 'Imran Malik', company: 'oasis', role: 'driver', phone: '+971 58 555 0128' },
  { login: 'mona', name: 'Mona Youssef', company: 'oasis', role: 'cashier', phone: '+971 56 555 0129' },

  // Sign-ins that don't go the usual way: switched off, linked to two accounts, without a company, not linked yet, first password.
  {
    login: 'dina',
    name: 'Dina Saleh',
    company: 'oasis',
    role: 'salesperson',
    phone: '+971 50 555 0121',
    status: 'inactive',
  },
  { login: 'twice', name: 'Faris Nasser', company: 'oasis', role: 'receptionist', phone: '+971 50 555 0122' },
  {
    login: 'twice-again',
    name: 'Faris Nasser',
    company: 'oasis',
    role: 'receptionist',
    phone: '+971 50 555 0122',
    identity: 'twice',
  },
  { login: 'nocompany', name: 'Noor Aziz', phone: '+971 50 555 0123' },
  {
    login: 'fresh',
    name: 'Maya Fernandes',
    company: 'oasis',
    role: 'salesperson',
    phone: '+971 50 555 0124',
    identity: null,
  },
  { login: 'new', name: 'Rohan Pillai', company: 'oasis', role: 'salesperson', phone: '+971 50 555 0125' },

  { login: 'arjun', name: 'Arjun Mehta', company: 'meridian', role: 'admin', phone: '+91 98 5550 0131' },
  { login: 'priya', name: 'Priya Nair', company: 'meridian', role: 'salesperson', phone: '+91 98 5550 0132' },
  { login: 'dev', name: 'Dev Sharma', company: 'meridian', role: 'accountant', phone: '+91 98 5550 0133' },
  { login: 'kiran', name: 'Kiran Gowda', company: 'meridian', role: 'driver', phone: '+91 98 5550 0134' },
];
