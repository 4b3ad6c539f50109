import { NoAnswer } from '@/app/backend/commit/ends';
import { isPassing, messageOf } from '@/app/backend/failures';
import { showAlert } from '../asking/alerts';

/** Tells why something was not done, in the words of the refusal unless the screen has its own. Without an answer that is what is told. */
export function tellFailure(error: unknown, title: string, reason = messageOf(error, 'Please try again.')) {
  if (isPassing(error)) showAlert('No Answer', new NoAnswer(error).message);
  else showAlert(title, reason);
}
