/*
 * Holds the state behind the account deletion form. `askToDelete` only opens the question; its
 * destructive button starts `remove`, which deletes first and signs out afterwards. A failure ends
 * in `error` and leaves the employee signed in.
 */
import { useState } from 'react';
import { showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { isNoNetwork, messageOf } from '../backend/failures';
import { signOut } from '../signin/signOut';
import { deleteOwnAccount } from './accountDeletion';

export const CONFIRMATION = 'DELETE';
const UNHEARD =
  'No answer came, so your account may be deleted already. Press again when you are back online.';

/** Deletes the employee's own account, once the word is typed and a last question answered. */
export function useAccountDeletion() {
  const [typed, setTyped] = useState('');
  const [error, setError] = useState<string | null>(null);
  // Forgives case and outer spaces, so " delete " counts. `askToDelete` does not test this itself;
  // the caller must.
  const confirmed = typed.trim().toUpperCase() === CONFIRMATION;

  const [remove, removing] = useSingleRun(async () => {
    setError(null);
    try {
      await deleteOwnAccount();
    } catch (failure) {
      // A lost answer leaves the outcome unknown, so it gets its own words. Other failures show
      // their message.
      setError(isNoNetwork(failure) ? UNHEARD : messageOf(failure, 'Account deletion failed.'));
      return;
    }
    // Reached only after a successful deletion, because the catch returns.
    await signOut(sayGoodbye);
  });

  const askToDelete = () =>
    showAlert('Delete this account?', 'This permanently removes your sign-in. It cannot be undone.', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Delete account', style: 'destructive', onPress: () => void remove() },
    ]);

  return {
    typed,
    // Typing also clears the last error, which belonged to the earlier attempt.
    type: (text: string) => {
      setTyped(text);
      setError(null);
    },
    confirmed,
    error,
    removing,
    askToDelete,
  };
}

/** Shows a last message and waits until the employee has closed it. The sign-in screen appears after that. */
const sayGoodbye = () =>
  new Promise<void>((resolve) =>
    showAlert(
      'Account deleted',
      'Your account has been deleted and you have been signed out. You can no longer sign in with this email.',
      [{ text: 'OK', onPress: () => resolve() }],
      { cancelable: false },
    ),
  );
