import { sameAccount } from '@/app/backend/accountNumber';
import { isPassing, messageOf } from '@/app/backend/failures';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';

export const reasonOf = (error: unknown) => messageOf(error, 'Please try again.');

export function readCrmAgain() {
  // Follow-ups are also shown in the work queue.
  void readAgain(['me', 'mission']);
  void readAgain(['crm']);
}

/**
 * Runs a change of a CRM record, shows an alert when it fails, and reads the CRM's data again. It does that after a refusal too, since a
 * colleague has probably changed the record. Answers null after a failure, or when the user has signed out meanwhile.
 */
export async function changeRecord<Result>(failedTitle: string, write: () => Promise<Result>) {
  const same = sameAccount();
  try {
    const result = await write();
    readCrmAgain();
    return same() ? { result } : null;
  } catch (error) {
    if (!isPassing(error)) void readAgain(['crm']);
    if (same()) tellFailure(error, failedTitle);
    return null;
  }
}
