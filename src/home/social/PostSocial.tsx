import { useState } from 'react';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import type { Subject } from './drafts';
import { FeedSocialBar } from './FeedSocialBar';
import { ThreadCommentsSheet } from './ThreadCommentsSheet';

/** The foot of a post: its bar, and the comments, which stay with the record that they were opened for. */
export function PostSocial({ item, subjectLabel }: { item: InsightDeckItem; subjectLabel: string }) {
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
