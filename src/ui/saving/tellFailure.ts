import { isInDoubt, messageOf } from '@/app/backend/failures';
import { showAlert } from '../asking/alerts';

/**
 * Tells under its title why a record could not be changed. Without an answer the change may have been made, and that is what is
 * told, so it must be safe to ask for it again. `what` reads "the lead was converted".
 */
export function tellFailure(error: unknown, title: string, what: string) {
  if (isInDoubt(error))
    showAlert(
      'Not Confirmed',
      `The connection was lost, so it is not known whether ${what}. Try again when you are back online: it will not be done twice.`,
    );
  else showAlert(title, messageOf(error, 'Please try again.'));
}
