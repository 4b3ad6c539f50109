/*
 * Turns company and user rows of the database into the records the app works with, without reading
 * or storing anything. Missing values become undefined where a field is optional, and a default
 * where the app expects a value.
 */
import type { CompanyRecord, TenantRecord, UserAccountRecord, UserRecord } from '../company/records';

/**
 * Empty text counts as missing, just like null.
 */
const optional = (text: string | null) => text || undefined;

/** A position column; the number 0 means that nobody has set it. */
const coordinate = (value: number | string | null) => (value ? Number(value) || undefined : undefined);

/**
 * Without a company code the slug comes from the name: "Blue Palm Trading" gives
 * "blue-palm-trading". The fiscal year starts on the first of its month, unpadded: 4 gives "4-01",
 * and null gives "1-01".
 */
export function tenantRecord(company: CompanyRecord): TenantRecord {
  const currency = company.currency || 'AED';
  return {
    id: company.id,
    name: company.company_name,
    slug: company.company_code || (company.company_name ?? '').toLowerCase().replace(/\s+/g, '-'),
    company_name: company.company_name,
    logo: optional(company.logo_url),
    industry: company.industry || '',
    address: optional(company.address_line1),
    address_line1: optional(company.address_line1),
    address_line2: optional(company.address_line2),
    city: optional(company.city),
    state: optional(company.state),
    postal_code: optional(company.postal_code),
    country: company.country || 'UAE',
    phone: optional(company.phone),
    email: optional(company.email),
    website: optional(company.website),
    taxNumber: optional(company.tax_id),
    registrationNumber: optional(company.registration_number),
    latitude: coordinate(company.latitude),
    longitude: coordinate(company.longitude),
    currency,
    settings: {
      currency,
      timezone: company.timezone || 'Asia/Dubai',
      dateFormat: 'DD/MM/YYYY',
      fiscalYearStart: `${company.fiscal_year_start || 1}-01`,
    },
    isActive: company.status === 'active',
    createdAt: company.created_at,
    updatedAt: company.updated_at,
  };
}

/**
 * The name is passed in because the caller chooses between the identity's and the row's. `role` is
 * a label that falls back step by step to "Team Member", while `roleName` stays undefined without
 * a role.
 */
export function userRecord(row: UserAccountRecord, name: string): UserRecord {
  return {
    id: row.id,
    email: row.email,
    name,
    avatar: optional(row.avatar_url),
    phone: optional(row.phone),
    role: row.role?.display_name || row.role?.name || row.role_id || 'Team Member',
    roleName: row.role?.name,
    role_id: row.role_id || '',
    tenantId: row.company_id || '',
    isEmailVerified: row.is_verified === true,
    isActive: row.status === 'active',
    createdAt: row.created_at,
    updatedAt: row.updated_at,
  };
}
