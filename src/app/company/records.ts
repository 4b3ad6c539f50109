/** A row of `companies`, as far as the app reads it. */
export interface CompanyRecord {
  id: string;
  company_name: string;
  company_code: string | null;
  logo_url: string | null;
  industry: string | null;
  address_line1: string | null;
  address_line2: string | null;
  city: string | null;
  state: string | null;
  postal_code: string | null;
  country: string | null;
  phone: string | null;
  email: string | null;
  website: string | null;
  tax_id: string | null;
  registration_number: string | null;
  latitude: number | string | null;
  longitude: number | string | null;
  currency: string | null;
  timezone: string | null;
  fiscal_year_start: number | null;
  status: string | null;
  created_at: string;
  updated_at: string;
}

/** A row of `users`, with its role and company when they were read along. */
export interface UserAccountRecord {
  id: string;
  company_id: string | null;
  email: string;
  name: string | null;
  phone: string | null;
  avatar_url: string | null;
  role_id: string | null;
  status: string | null;
  is_deleted: boolean | null;
  is_verified: boolean | null;
  cognito_sub: string | null;
  created_at: string;
  updated_at: string;
  role?: { id: string; name: string | null; display_name: string | null } | null;
  company?: CompanyRecord | null;
}

/** The signed-in employee. */
export interface UserRecord {
  id: string;
  email: string;
  name: string;
  avatar?: string;
  phone?: string;
  /** How the role is called on the screen. */
  role: string;
  /** How the role is stored. It stays when the company calls the role something else on the screen. */
  roleName?: string | null;
  /** As stored; empty without a role, and not always a UUID. */
  role_id: string;
  tenantId: string;
  isEmailVerified: boolean;
  isActive: boolean;
  createdAt: string;
  updatedAt: string;
}

/** The signed-in employee's company. */
export interface TenantRecord {
  id: string;
  name: string;
  slug: string;
  company_name: string;
  logo?: string;
  industry: string;
  address?: string;
  address_line1?: string;
  address_line2?: string;
  city?: string;
  state?: string;
  postal_code?: string;
  country: string;
  phone?: string;
  email?: string;
  website?: string;
  taxNumber?: string;
  registrationNumber?: string;
  latitude?: number;
  longitude?: number;
  currency: string;
  settings: { currency: string; timezone: string; dateFormat: string; fiscalYearStart: string };
  isActive: boolean;
  createdAt: string;
  updatedAt: string;
}
