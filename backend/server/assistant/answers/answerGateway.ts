/*
 * Answers a typed question as a stream of server-sent events. The handler checks the employee and
 * the question first, then wraps the generator `eventsOf` in a stream. The generator picks a topic
 * by its words, lets it work out the whole answer, and only then sends the text in pieces,
 * followed by the complete structured answer. A failure on the way becomes an event of its own.
 */
import { setTimeout as pause } from 'node:timers/promises';
import type { CopilotStreamEvent } from '@/copilot/stream/gateway';
import { bearerEmployee, type Employee } from '../../identity/verify';
import type { Service, Services } from '../../service';
import { readerOf } from '../feed/reader';
import { bodyOf, refusal } from '../replies';
import { blockedOrders } from './blockedOrders';
import { deliveries } from './deliveries';
import { receivables } from './receivables';
import { sales } from './sales';
import { stock } from './stock';
import { cannot, type Topic } from './topic';
import { work } from './work';

export const ANSWERS_PREFIX = '/copilot';

/** The first whose words occur in the question answers it. */
const TOPICS: Topic[] = [work, blockedOrders, deliveries, receivables, stock, sales];

const PIECE_MS = 25;

/**
 * The assistant's streaming gateway, without a language model: it knows a few topics by their words, and answers them out of
 * the rows that the employee's role may see.
 */
export const answerGateway: Service = {
  prefix: ANSWERS_PREFIX,
  async handle(request, services) {
    const employee = await bearerEmployee(request, services);
    if (!employee) return refusal(401, 'unauthorized');
    const { query } = await bodyOf(request);
    if (typeof query !== 'string' || !query.trim()) return refusal(400, 'query_required');
    // Calling the generator runs none of its body yet. Both refusals come before this point
    // because the status can no longer change once the stream's response is returned.
    const events = eventsOf(employee, query, services);
    const lines = new ReadableStream({
      // One event is taken for each pull, so the generator advances only as the stream has room.
      // The blank line after the data ends an event.
      async pull(stream) {
        const { done, value } = await events.next();
        if (done) stream.close();
        else stream.enqueue(Buffer.from(`data: ${JSON.stringify(value)}\n\n`));
      },
    });
    return new Response(lines, {
      headers: { 'content-type': 'text/event-stream', 'cache-control': 'no-store' },
    });
  },
};

async function* eventsOf(
  employee: Employee,
  question: string,
  { db, log }: Services,
): AsyncGenerator<CopilotStreamEvent> {
  // Order decides when several topics match: "Which unpaid sales are there?" goes to receivables,
  // which stand before sales. The patterns must stay without the `g` flag, or `test` would
  // remember its position from one question to the next.
  const topic = TOPICS.find(({ words }) => words.test(question));
  try {
    if (topic) yield { type: 'reasoning_step', data: { step: { description: topic.doing } } };
    const answer = topic
      ? ((await topic.answer(await readerOf(db, employee), question)) ?? NOT_ALLOWED)
      : UNKNOWN;
    // Each piece keeps the white space before its word, so "You sold" travels as "You" and "
    // sold", and line breaks between list items survive when the pieces are joined.
    for (const text of answer.narrative.match(/\s*\S+/g) ?? []) {
      yield { type: 'answer_chunk', data: { text } };
      await pause(PIECE_MS);
    }
    yield { type: 'agent_complete', data: {} };
    // The headline and blocks move into `structured`; the narrative and any follow-ups stay in
    // `rest`, so the final event repeats the full text.
    const { headline, blocks, ...rest } = answer;
    yield {
      type: 'complete',
      data: { response: { ...rest, agentTitle: topic?.agent, structured: { headline, blocks } } },
    };
  } catch (error) {
    log(`The answer failed: ${error instanceof Error ? error.stack : error}`);
    yield { type: 'error', data: { message: 'The records could not be read.' } };
  }
}

const NOT_ALLOWED = cannot(
  'data',
  'Your role may not see these records.',
  'Ask an administrator if you need them for your work.',
);

const UNKNOWN = {
  ...cannot(
    'capability',
    'This local assistant only answers questions about sales, orders, receivables, stock, deliveries and your own work.',
    'Ask about one of these.',
  ),
  suggestedFollowUps: ['What should I do now?', 'How are sales this month?', 'Who owes us money?'],
};
