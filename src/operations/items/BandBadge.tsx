/*
 * Shows a band as a badge with the label and colours from `bandMeta`.
 */
import { bandMeta } from '@/app/assistant/bands';
import { LookBadge } from '@/ui/cards/LookBadge';

export function BandBadge({ band }: { band: string }) {
  const { label, bg, fg } = bandMeta(band);
  return <LookBadge look={{ label, color: fg, background: bg }} />;
}
