import { sameAccount } from '@/app/backend/accountNumber';
import { isNoNetwork, messageOf } from '@/app/backend/failures';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';

export const reasonOf = (error: unknown) => messageOf(error, 'Please try again.');

export function readCrmAgain() {
  // The work queue lists follow-ups.
  void readAgain(['me', 'mission']);
  void readAgain(['crm']);
}

/**
 * Changes a record, tells when that fails, and has the CRM read again: also after a refusal, which mostly means that a colleague
 * was quicker. Answers null after a failure, and when its user has signed out meanwhile.
 */
export async function changeRecord<Result>(failedTitle: string, write: () => Promise<Result>) {
  const same = sameAccount();
  try {
    const result = await write();
    readCrmAgain();
    return same() ? { result } : null;
  } catch (error) {
    if (!isNoNetwork(error)) void readAgain(['crm']);
    if (same()) tellFailure(error, failedTitle);
    return null;
  }
}
