import { useEffect, useRef } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { type CustomerFormDraft, clearDraft, loadDraft, saveDraft } from './draft';
import { type CustomerFormValues, type ExpandedSections, isBegun } from './formValues';

const QUIET_MS = 2000;

interface DraftOptions {
  /** False while a known customer is edited. */
  enabled: boolean;
  /** Whether to ask on opening if a stored draft should be resumed. */
  offers: boolean;
  customerId: string;
  formData: CustomerFormValues;
  expandedSections: ExpandedSections;
  onResume: (draft: CustomerFormDraft) => void;
}

/** Saves the form of a new customer on the phone while it is filled in, and offers to resume it when the form is opened again. */
export function useDraft({
  enabled,
  offers,
  customerId,
  formData,
  expandedSections,
  onResume,
}: DraftOptions) {
  const { user, companyId } = useAuth();
  const userId = user?.id;
  const leave = useLeaveScreen();
  const latest = useRef(onResume);
  latest.current = onResume;
  /** Set once the draft was saved or removed for good, so that a late autosave doesn't write it again. */
  const settled = useRef(false);

  useEffect(() => {
    if (!enabled || !offers) return;
    let isOpen = true;
    void loadDraft({ userId, companyId }).then((draft) => {
      if (!draft || !isOpen) return;
      showAlert(
        'Resume Draft?',
        'You have an unsaved customer form. Would you like to continue where you left off?',
        [
          { text: 'Discard', style: 'destructive', onPress: () => void clearDraft() },
          { text: 'Resume', onPress: () => latest.current(draft) },
        ],
      );
    });
    return () => {
      isOpen = false;
    };
  }, [enabled, offers, userId, companyId]);

  useEffect(() => {
    if (!enabled || !isBegun(formData)) return;
    const timer = setTimeout(() => {
      if (!settled.current) void saveDraft({ userId, companyId, customerId, formData, expandedSections });
    }, QUIET_MS);
    return () => clearTimeout(timer);
  }, [enabled, userId, companyId, customerId, formData, expandedSections]);

  const settle = (step: Promise<unknown>) => {
    settled.current = true;
    return step;
  };

  function handleBack() {
    if (!enabled || settled.current || !isBegun(formData)) return leave();
    const draft = { userId, companyId, customerId, formData, expandedSections };
    showAlert('Save as Draft?', 'Your changes will be saved as a draft and you can continue later.', [
      { text: 'Discard', style: 'destructive', onPress: () => void settle(clearDraft()).then(leave) },
      { text: 'Save Draft', onPress: () => void settle(saveDraft(draft)).then(leave) },
      { text: 'Continue Editing', style: 'cancel' },
    ]);
  }

  return { handleBack, clear: () => settle(clearDraft(customerId)) };
}
