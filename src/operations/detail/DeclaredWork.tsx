/*
 * Picks one card for a work item, or none, by testing its cases in a fixed order: resolved work, a
 * failed read, nothing to open, and last the section with the button. `useDeclaredWork` supplies
 * the read, the matching route and the function that goes there, while the parent decides
 * `resolved`.
 */
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { whyFailed } from '@/app/backend/failures';
import { Section } from '@/ui/cards/Panel';
import { Button } from '@/ui/kit';
import { MessageCard } from '../MessageCard';
import { useDeclaredWork } from './useDeclaredWork';
import { Line } from './WorkItemSections';

/** The way to the screen where a task's work is done, until the work has left the mission. */
export function DeclaredWork({ item, resolved }: { item: WorkItem; resolved: boolean }) {
  const { presentation, route, open } = useDeclaredWork(item);

  // Unlike other work, a task in My Tasks is ticked off by hand.
  if (resolved && route === 'Tasks') return <MessageCard tone="success" title="Removed from your Mission" />;
  // Resolved work is handled before the failed read, so finished work isn't hidden behind an error
  // about how to open it.
  if (resolved)
    return (
      <MessageCard
        tone="success"
        title="Resolved by evidence"
        text="This task closed itself because the work it tracked was completed — it is no longer in your Mission. Nobody ticked a box."
      />
    );
  if (presentation.status === 'failed')
    return (
      <MessageCard
        tone="failure"
        title="Could not load how to open this work"
        text={whyFailed(
          presentation.error,
          'The capability declaration did not load — a connection problem, not missing work.',
        )}
      >
        <Button title="Retry" variant="danger" size="sm" onPress={presentation.retry} />
      </MessageCard>
    );
  // Covers a read that is still under way, an item for which no read is enabled, and a declared
  // screen that is not among this navigator's routes.
  if (!route || !presentation.data) return null;

  const { label, evidence_requirements } = presentation.data;
  // Optional evidence is left out: a required "Photo" and an optional "Note" give "This work
  // requires: Photo".
  const evidence = evidence_requirements.filter(({ required }) => required).map((needed) => needed.label);
  return (
    <Section title="DO THIS WORK">
      {evidence.length > 0 && <Line>This work requires: {evidence.join(' · ')}</Line>}
      <Button title={`Open ${label}`} disabled={!item.executable} onPress={open} />
    </Section>
  );
}
