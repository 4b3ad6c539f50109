/*
 * Defines the two demo companies and writes them with their business settings. Their ids come from
 * demoId with the short company name, and other seeding code builds the same ids from the same
 * text, so the two spellings must stay equal.
 */
import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';

/**
 * A new name here makes records keyed by it fail to compile until they are filled in, but loops
 * that list both names by hand will not notice it.
 */
export type CompanyName = 'oasis' | 'meridian';

/**
 * The currency stands both in the column and in settings, and the two must agree. Purchasing and
 * the supplier links repeat it as well.
 */
export const COMPANIES = [
  {
    id: demoId('company:oasis'),
    company_name: 'Oasis Living Furniture LLC',
    company_code: 'oasis-living',
    industry: 'Furniture retail',
    address_line1: 'Showroom 4, Al Asayel Street',
    address_line2: 'Al Quoz Industrial Area 3',
    city: 'Dubai',
    state: 'Dubai',
    postal_code: '37604',
    country: 'UAE',
    phone: '+971 4 555 0140',
    email: 'hello@oasis.example',
    website: 'https://oasis.example',
    tax_id: '100345678900003',
    registration_number: 'CN-2847165',
    latitude: 25.1312,
    longitude: 55.2296,
    currency: 'AED',
    timezone: 'Asia/Dubai',
    fiscal_year_start: 1,
    settings: { currency: 'AED' },
    multi_entity_enabled: false,
  },
  {
    id: demoId('company:meridian'),
    company_name: 'Meridian Home Group',
    company_code: 'meridian-home',
    industry: 'Furniture retail',
    address_line1: '27 Residency Road',
    address_line2: 'Ashok Nagar',
    city: 'Bengaluru',
    state: 'Karnataka',
    postal_code: '560025',
    country: 'India',
    phone: '+91 80 5550 0170',
    email: 'hello@meridian.example',
    website: 'https://meridian.example',
    tax_id: '29ABCDE1234F1Z5',
    registration_number: 'U36999KA2011PTC055501',
    latitude: 12.9682,
    longitude: 77.6043,
    currency: 'INR',
    timezone: 'Asia/Kolkata',
    fiscal_year_start: 4,
    settings: { currency: 'INR' },
    multi_entity_enabled: true,
  },
];

export async function seedCompanies(db: Database) {
  // The companies go in before their configuration, which refers to them by id.
  await db.insert('companies', COMPANIES);
  await db.insert(
    'business_config',
    COMPANIES.map(({ id }) => ({ company_id: id, business_models: ['retail', 'made_to_order'] })),
  );
}
