/*
 * Holds the form for adding or editing a supplier contact. The subject of the sheet is null for a
 * new contact, or the record whose values fill the fields. The form state is also the input that
 * is saved, so its keys must match the columns that `createSupplierContact` and
 * `updateSupplierContact` accept. `RelationSheet` gets both functions and the stored record, which
 * is absent when adding.
 */
import { Text } from 'react-native';
import type { OpenSheet } from '@/ui/asking/useSheet';
import { cardStyles } from '@/ui/cards/cardStyles';
import { CheckBox } from '@/ui/fields/CheckBox';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { TextField } from '@/ui/fields/TextField';
import type { NewRecord } from '@/ui/saving/useNewRecord';
import { RelationSheet } from '../relations/RelationSheet';
import { useFields } from '../relations/useFields';
import {
  CONTACT_ROLES,
  createSupplierContact,
  type SupplierContactRecord,
  updateSupplierContact,
} from './contacts';

interface ContactSheetProps {
  supplierId: string;
  /**
   * The subject is null when a contact is being added.
   */
  sheet: OpenSheet<SupplierContactRecord | null>;
  entry: NewRecord;
}

export function ContactSheet({ supplierId, sheet: { subject: stored, close }, entry }: ContactSheetProps) {
  // The supplier's id is part of the form because creating needs it, though no field edits it.
  // Null columns become empty strings for the text fields. The role uses `||`, so an empty stored
  // role also starts as "general" and one of the chips is selected.
  const { form, set, text } = useFields({
    supplier_id: supplierId,
    name: stored?.name ?? '',
    role: stored?.role || 'general',
    phone: stored?.phone ?? '',
    email: stored?.email ?? '',
    whatsapp: stored?.whatsapp ?? '',
    is_primary: stored?.is_primary ?? false,
  });
  // The name is the only required field. It is trimmed for the check, so a name of spaces alone
  // counts as missing.
  return (
    <RelationSheet
      title={stored ? 'Edit Contact' : 'Add Contact'}
      problem={form.name.trim() ? null : 'Contact name is required'}
      entry={entry}
      what={`the contact “${form.name}”`}
      input={form}
      create={(id) => createSupplierContact(form, id)}
      stored={stored}
      update={updateSupplierContact}
      failure="Failed to save contact"
      onClose={close}
    >
      <TextField label="Name" required placeholder="Contact name" {...text('name')} />
      <Text style={cardStyles.label}>Role</Text>
      <ChoiceChips options={CONTACT_ROLES} selected={form.role} onSelect={(role) => set({ role })} />
      <TextField label="Phone" placeholder="+971-50-XXX-XXXX" inputMode="tel" {...text('phone')} />
      <TextField
        label="Email"
        placeholder="contact@example.com"
        inputMode="email"
        autoCapitalize="none"
        {...text('email')}
      />
      <TextField label="WhatsApp" placeholder="+971-50-XXX-XXXX" inputMode="tel" {...text('whatsapp')} />
      <CheckBox
        label="Set as Primary Contact"
        checked={form.is_primary}
        onChange={(is_primary) => set({ is_primary })}
      />
    </RelationSheet>
  );
}
