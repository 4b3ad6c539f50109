/*
 * Tells employees what waits for them, from the same queue that the assistant service sends as
 * `/me/work`. The question may narrow it to approvals. Unlike topics that read claims, this one
 * never returns null: an empty queue has its own sentence.
 */
import type { AnswerBlock } from '@/copilot/answer/answerFormat';
import { missionOf } from '../work';
import { counted, type Topic } from './topic';

const SHOWN = 5;

export const work: Topic = {
  words: /\b(should i do|my (work|day)|tasks?|approvals?|priorit(y|ies))\b/i,
  agent: 'My work',
  doing: 'Looking at your work…',
  async answer({ db, employee }, question) {
    const onlyApprovals = /approval/i.test(question);
    const { work_items } = await missionOf(db, employee);
    // The order of the queue is kept, as the narrative promises the most pressing first.
    const items = work_items.filter(({ source }) => !onlyApprovals || source === 'approval');
    const lines = items
      .slice(0, SHOWN)
      .map(({ title, matched_rule }, index) => `${index + 1}. **${title}** (${matched_rule})`);
    // Counts the whole selection, not just the lines shown: seven items give "7 things wait" above
    // five lines.
    const waiting = counted(
      items.length,
      onlyApprovals ? 'approval waits' : 'thing waits',
      onlyApprovals ? 'approvals wait' : 'things wait',
    );

    const blocks: AnswerBlock[] = [];
    // The first approval that can be decided gets a card, even if it stands below the lines shown.
    // Approvals that are not executable get none.
    const decision = items.find(({ source, executable }) => source === 'approval' && executable);
    if (decision)
      blocks.push({
        type: 'investigation',
        title: decision.title,
        status: decision.status,
        openedBy: decision.commercial?.counterparty ?? 'the office',
        assignedTo: employee.name ?? undefined,
      });
    blocks.push({
      type: 'actions',
      items: onlyApprovals
        ? [
            { label: 'Open approvals', deepLink: 'Approvals' },
            { label: 'All my work', prompt: 'What should I do now?' },
          ]
        : [{ label: 'Open my work', deepLink: 'MyWork' }],
    });
    return {
      narrative: items.length
        ? [`${waiting} for you, the most pressing first:`, ...lines].join('\n')
        : `${onlyApprovals ? 'No approval' : 'Nothing'} waits for you.`,
      blocks,
    };
  },
};
