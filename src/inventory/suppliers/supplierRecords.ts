export type SupplierType = 'external_vendor' | 'internal_manufacturing';

/** The optional columns. An empty text or a 0 is stored as null. */
interface SupplierDetails {
  code: string | null;
  supplier_group_id: string | null;
  contact_person: string | null;
  email: string | null;
  phone: string | null;
  alternate_phone: string | null;
  address: string | null;
  city: string | null;
  state: string | null;
  postal_code: string | null;
  country: string | null;
  latitude: number | null;
  longitude: number | null;
  formatted_address: string | null;
  tax_id: string | null;
  rating: number | null;
  notes: string | null;
}

export interface SupplierRecord extends SupplierDetails {
  id: string;
  company_id: string;
  name: string;
  /** A `SupplierType`, unless the row was made elsewhere. */
  supplier_type: string;
  geocoded_at: string | null;
  payment_terms_days: number | null;
  lead_time_days: number | null;
  currency: string | null;
  /** "active", "inactive" or "blacklisted". */
  status: string;
  /** The legal entity in whose books the supplier belongs. When it is empty, that of the supplier's group counts. */
  operating_company_id: string | null;
  is_active: boolean;
  is_deleted: boolean;
  created_by: string | null;
  updated_by: string | null;
  created_at: string;
  updated_at: string;
}

export interface SupplierGroupRecord {
  id: string;
  company_id: string;
  code: string | null;
  name: string;
  description: string | null;
  operating_company_id: string | null;
  is_active: boolean;
  created_by: string | null;
  updated_at: string;
}

export interface SupplierWithGroup extends SupplierRecord {
  supplier_groups: Pick<SupplierGroupRecord, 'name'> | null;
  supplier_group_name: string | null;
}

export interface SupplierInput extends Partial<SupplierDetails> {
  name: string;
  supplier_type?: string;
  payment_terms_days?: number;
  lead_time_days?: number;
  currency?: string;
}

export type SupplierName = Pick<SupplierRecord, 'id' | 'name'>;
