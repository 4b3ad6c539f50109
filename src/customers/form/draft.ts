import AsyncStorage from '@react-native-async-storage/async-storage';
import { oneAtATime } from '@/app/backend/oneAtATime';
import type { CustomerFormValues, ExpandedSections } from './formValues';

const KEY = '@customer_create_draft';
const KEPT_MS = 86_400_000;

interface DraftOwner {
  userId?: string;
  companyId?: string;
}

/** The phone's one unsaved new customer. */
export interface CustomerFormDraft extends DraftOwner {
  /** The id that the customer will be saved under. It also tells a form whether the stored draft is its own. */
  customerId?: string;
  formData: Partial<CustomerFormValues>;
  expandedSections?: ExpandedSections;
  savedAt?: number;
}

const next = oneAtATime();

/** One step at a time, so that a write never overtakes a removal. A failing storage never stops the form. */
function inTurn<Answer>(warning: string, step: () => Promise<Answer>): Promise<Answer | null> {
  return next(step).catch((error) => {
    console.warn(warning, error);
    return null;
  });
}

async function remove() {
  await AsyncStorage.removeItem(KEY);
  console.log('🗑️ Draft cleared');
}

/** What is too old or empty is removed on the way. */
async function read(): Promise<CustomerFormDraft | null> {
  try {
    const text = await AsyncStorage.getItem(KEY);
    if (!text) return null;
    const draft: CustomerFormDraft | null = JSON.parse(text);
    if (draft?.formData && Date.now() - (draft.savedAt ?? 0) < KEPT_MS) return draft;
    await remove();
  } catch (error) {
    console.warn('Error loading draft:', error);
  }
  return null;
}

/** The stored draft, when it is this user's in this company. */
export const loadDraft = ({ userId, companyId }: DraftOwner) =>
  inTurn('Error loading draft:', async () => {
    const draft = await read();
    return draft && userId && draft.userId === userId && draft.companyId === companyId ? draft : null;
  });

/** Takes the place of whichever draft is stored. */
export const saveDraft = (draft: CustomerFormDraft) =>
  inTurn('Error saving draft:', async () => {
    await AsyncStorage.setItem(KEY, JSON.stringify({ ...draft, savedAt: Date.now() }));
    console.log('📝 Draft saved');
  });

/** Removes the draft of this new customer; without an id, whichever is stored. */
export const clearDraft = (customerId?: string) =>
  inTurn('Error clearing draft:', async () => {
    if (!customerId || (await read())?.customerId === customerId) await remove();
  });
