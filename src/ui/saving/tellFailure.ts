import { NoAnswer } from '@/app/backend/commit/errors';
import { isPassing, messageOf } from '@/app/backend/failures';
import { showAlert } from '../asking/alerts';

/**
 * Shows an alert after a failed action, with the reason of the refusal or the screen's own. When the backend didn't answer, the alert says
 * that instead.
 *
 * Read the screen's rows again after a refusal, but not without an answer (`isPassing`): the change may have been made, and then the button
 * that the user is to press again would be gone, or belong to the next row or step.
 */
export function tellFailure(error: unknown, title: string, reason = messageOf(error, 'Please try again.')) {
  if (isPassing(error)) showAlert('No Answer', new NoAnswer(error).message);
  else showAlert(title, reason);
}
