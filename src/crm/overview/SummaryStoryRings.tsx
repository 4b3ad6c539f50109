/*
 * Draws a row of summary stories as rings: each story is cut down to what a ring shows, given a
 * spoken label, and marked with a dot when its key is in `badgeKeys`.
 */
import { type StoryRingItem, StoryRings, type StoryRingsProps } from '@/ui/story/StoryRings';
import type { SummaryStory } from './summaryStories';

/** A summary story as one ring of a row. */
export function ringOf(story: SummaryStory, badge = false): StoryRingItem {
  const { key, label, icon, tint, soft, ring, anchor, value, caption } = story;
  // The anchor story has no figure of its own, so its label is a sentence without value and
  // caption.
  const a11y = anchor
    ? `${label}. Every figure for this period, in one place.`
    : `${label}: ${value}, ${caption}. Open story.`;
  return { key, label, icon, tint, soft, ring, anchor, badge, a11y };
}

interface SummaryStoryRingsProps extends StoryRingsProps<SummaryStory> {
  /** The stories whose ring wears a dot. */
  badgeKeys?: readonly string[];
}

export function SummaryStoryRings({ items, badgeKeys = [], ...row }: SummaryStoryRingsProps) {
  return <StoryRings items={items.map((story) => ringOf(story, badgeKeys.includes(story.key)))} {...row} />;
}
