import { supabase } from '@/app/backend/client';
import type { DeliveryNoteRecord } from '../records';
import { ask } from '../requests';

export type NoteState = Pick<DeliveryNoteRecord, 'status' | 'driver_id'>;

/** Where a note stands now; null when the company has no such note. */
export const readNoteState = (id: string, company_id: string) =>
  ask<NoteState | null>(
    'readNote',
    supabase.from('delivery_notes').select('status, driver_id').match({ id, company_id }).maybeSingle(),
  );
