import { addFeedComment, listFeedComments } from '@/app/assistant/assistant';
import type { FeedComment } from '@/app/assistant/assistantRecords';
import { isPassing } from '@/app/backend/failures';
import { objectsOf } from '@/app/backend/looseValues';
import { queryClient } from '@/app/backend/queryCache';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { type Attempt, changeDraft, draftOf, type Subject, signedInAccount } from './drafts';

export const commentsQuestion = ({ subjectType, subjectId }: Subject) => [
  'feed-comments',
  subjectType,
  subjectId,
];

export async function readComments({ subjectType, subjectId }: Subject): Promise<FeedComment[]> {
  const { ok, comments } = await listFeedComments(subjectType, subjectId);
  if (!ok) throw new Error('The comments were refused');
  return objectsOf<FeedComment>(comments);
}

/** The author isn't compared, since the service may call the employee by another name than the app. */
const hasArrived = ({ text, known }: Attempt, comments: FeedComment[]) =>
  comments.some(({ id, content }) => content === text.trim() && !known.includes(id));

/**
 * Sends the comment that was typed about a record. When the answer is lost, the list of comments is read to see whether it has
 * arrived, so it is never posted twice.
 */
export async function sendDraft(subject: Subject) {
  const { text, sending, unconfirmed } = draftOf(subject);
  if (sending || !text.trim()) return;
  const account = signedInAccount();
  const stillHere = () => signedInAccount() === account;
  const queryKey = [...commentsQuestion(subject), { account }];
  const held = () => queryClient.getQueryData<FeedComment[]>(queryKey);
  const show = (comments: FeedComment[]) => {
    // Cancels a read that began earlier, since its older answer would replace this list.
    void queryClient.cancelQueries({ queryKey }, { revert: false, silent: true });
    if (stillHere()) queryClient.setQueryData(queryKey, comments);
    return comments;
  };
  // Removes the sent text from the input, but keeps what was typed after it.
  const settle = (sent: Attempt) => {
    const typed = draftOf(subject).text;
    const rest = typed.startsWith(sent.text) ? typed.slice(sent.text.length).trimStart() : typed;
    if (stillHere()) changeDraft(subject, { text: rest, unconfirmed: undefined });
  };

  changeDraft(subject, { sending: true });
  try {
    const before = (!unconfirmed && held()) || show(await readComments(subject));
    if (!stillHere()) return;
    if (unconfirmed && hasArrived(unconfirmed, before)) return settle(unconfirmed);

    const attempt = { text, known: before.map(({ id }) => id) };
    changeDraft(subject, { unconfirmed: attempt });
    const answer = await addFeedComment({ ...subject, content: text.trim() }).catch(() => null);
    if (answer?.ok && answer.comment)
      show([...(held() ?? before).filter(({ id }) => id !== answer.comment.id), answer.comment]);
    else if (!hasArrived(attempt, show(await readComments(subject))))
      throw new Error('The comment is not there');
    settle(attempt);
  } catch (error) {
    if (!stillHere()) return;
    if (draftOf(subject).unconfirmed && isPassing(error)) tellFailure(error, 'Error');
    else showAlert('Could not send your comment', 'Your text is still in the box. Please try again.');
  } finally {
    if (stillHere()) changeDraft(subject, { sending: false });
  }
}
