/*
 * Joins the social bar of a post to its comments sheet: a press on Comments stores the subject,
 * which mounts the sheet, and closing it clears the subject.
 */
import { useState } from 'react';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import type { Subject } from './drafts';
import { FeedSocialBar } from './FeedSocialBar';
import { ThreadCommentsSheet } from './ThreadCommentsSheet';

/** The bar below a post with its counts and buttons, and the comments that it opens. */
export function PostSocial({ item, subjectLabel }: { item: InsightDeckItem; subjectLabel: string }) {
  // Holds the subject as it was at the press, so an open sheet keeps its record when `item`
  // changes.
  const [open, setOpen] = useState<(Subject & { subjectLabel: string }) | null>(null);
  const subject = { subjectType: item.subject_type, subjectId: item.subject_id, subjectLabel };
  return (
    <>
      <FeedSocialBar item={item} onOpenComments={() => setOpen(subject)} />
      {open && item.social?.comments_allowed !== false && (
        <ThreadCommentsSheet visible {...open} onClose={() => setOpen(null)} />
      )}
    </>
  );
}
