import { showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { signOut } from '../signin/signOut';

/** Signs the employee out after asking; the sign-in screen then takes this one's place. */
export function useSignOut() {
  const [leave, signingOut] = useSingleRun(async () => {
    try {
      await signOut();
    } catch (error) {
      console.error('Logout error:', error);
      showAlert('Error', 'Failed to sign out. Please try again.');
    }
  });
  const askToSignOut = () =>
    showAlert('Sign Out', 'Are you sure you want to sign out?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Sign Out', style: 'destructive', onPress: () => void leave() },
    ]);
  return { askToSignOut, signingOut };
}
