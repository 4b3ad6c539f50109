import { isInDoubt, messageOf, notKnown } from '@/app/backend/failures';
import { showAlert } from '../asking/alerts';

/**
 * Tells under its title why a record could not be changed: in the words of the refusal, unless the screen has its own. Without an
 * answer the change may have been made, and that is what is told, so it must be safe to ask for it again.
 */
export function tellFailure(
  error: unknown,
  title: string,
  what: string,
  refusal = messageOf(error, 'Please try again.'),
) {
  if (isInDoubt(error)) showAlert('Not Confirmed', notKnown(what));
  else showAlert(title, refusal);
}
