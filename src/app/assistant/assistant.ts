/*
 * Gives the paths of the assistant service typed functions. Reads go through `askAssistant`, which
 * puts their fields into the query string, and changes through `tellAssistant`, which posts them
 * as JSON; both act as the signed-in employee, and a refusal reaches the caller as a rejection.
 * The reply types are assumptions that nothing checks at run time; only the mission is completed,
 * by `toMission`. `getSOPByKey` goes past the service and reads a table, for the company that its
 * caller names.
 */
import { supabase } from '../backend/client';
import { messageOf } from '../backend/failures';
import { withTimeout } from '../backend/requests';
import type {
  Authority,
  ClaimAudit,
  FeedComment,
  InsightDeck,
  Mission,
  NextBestAction,
  SopReply,
  SopRow,
} from './assistantRecords';
import { askAssistant, tellAssistant } from './assistantRequest';
import { toMission } from './mission';

type Fields = Record<string, unknown>;

/** No screen uses it yet. */
export const getStaffContext = () => askAssistant<Fields>('/context');
export const getNextBestActions = (limit = 5) => askAssistant<NextBestAction[]>('/next-actions', { limit });

/**
 * An SOP, a standard operating procedure, is a list of steps that the assistant guides an employee through, such as those of a
 * delivery. One run of it is an execution.
 */
export interface SopStart {
  sopKey: string;
  subjectType?: string;
  subjectId?: string;
  subjectLabel?: string;
}

/**
 * The fields are picked one by one, so that nothing else which the caller's object happens to hold
 * is sent along.
 */
export const startSOP = ({ sopKey, subjectType, subjectId, subjectLabel }: SopStart) =>
  tellAssistant<SopReply>('/sop/start', { sopKey, subjectType, subjectId, subjectLabel });

export interface SopStepResult {
  executionId: string;
  stepKey: string;
  stepStatus: string;
  /**
   * Left undefined, this is missing from the JSON that is sent; null is sent as null.
   */
  value?: unknown;
  evidenceUrl?: string;
}

/**
 * `executionId` is the `id` of the run in the reply to `startSOP`, and `stepKey` the `key` of one
 * of that run's steps.
 */
export const advanceSOP = ({ executionId, stepKey, stepStatus, value, evidenceUrl }: SopStepResult) =>
  tellAssistant<SopReply>('/sop/advance', { executionId, stepKey, stepStatus, value, evidenceUrl });

export const submitSOPFeedback = (feedback: Fields) => tellAssistant<unknown>('/sop/feedback', feedback);

/** No screen uses it yet. */
export const createCommitment = (commitment: Fields) => tellAssistant<Fields>('/commitments', commitment);
/** No screen uses it yet. */
export const completeCommitment = (commitmentId: string) =>
  tellAssistant<Fields>('/commitments/complete', { commitmentId });

/**
 * The answer may be null or lack fields. `toMission` fills the gaps, and throws where no field of
 * a mission is there, so this can reject even after a successful request.
 */
export const fetchMyMission = async () => toMission(await askAssistant<Partial<Mission> | null>('/me/work'));
export const fetchMyAuthority = () => askAssistant<Authority>('/me/authority');
/** No screen uses it yet. */
export const fetchMyDashboard = (persona?: string, from?: string, to?: string) =>
  askAssistant<Fields>('/me/dashboard', { persona, from, to });

export interface WidgetPeriod {
  preset?: string;
  from?: string;
  to?: string;
}

export interface WidgetReply {
  widgets: unknown[];
  period: unknown;
  currency: string;
}

/**
 * The dates go along only as a pair: `{ preset: 'week', from: '2026-01-01' }` asks for
 * `/me/widgets?preset=week`. Without an argument there is no query at all.
 */
export const fetchMyWidgets = ({ preset, from, to }: WidgetPeriod = {}) =>
  askAssistant<WidgetReply>('/me/widgets', { preset, ...(from && to ? { from, to } : {}) });

export const fetchMyInsightDeck = (limit = 20) =>
  askAssistant<InsightDeck>('/me/feed', { limit, shape: 'domain' });

export interface FeedReaction {
  kind: 'appreciate' | 'save';
  subjectType: string;
  subjectId: string;
  occurrenceId?: string;
  title?: string;
}

/**
 * The body names the reaction but not whether it should be on or off afterwards.
 */
export const toggleFeedSocial = ({ kind, subjectType, subjectId, occurrenceId, title }: FeedReaction) =>
  tellAssistant<unknown>('/me/feed/social', { kind, subjectType, subjectId, occurrenceId, title });

export interface NewFeedComment {
  subjectType: string;
  subjectId: string;
  content: string;
  parentCommentId?: string;
}

export const addFeedComment = ({ subjectType, subjectId, content, parentCommentId }: NewFeedComment) =>
  tellAssistant<{ ok: boolean; comment: FeedComment }>('/me/feed/comment', {
    subjectType,
    subjectId,
    content,
    parentCommentId,
  });

/**
 * There is no offset here, unlike in the stories below, so a longer list needs a higher `limit`.
 */
export const listFeedComments = (subjectType: string, subjectId: string, limit = 50) =>
  askAssistant<{ ok: boolean; comments: FeedComment[] }>('/me/feed/comments', {
    subjectType,
    subjectId,
    limit,
  });

/**
 * An offset of 0 is sent as `offset=0`, since only undefined values are left out of a query.
 */
export const fetchDomainStory = (anchorType: string, offset = 0, limit = 12) =>
  askAssistant<Fields>('/me/domain/story', { anchorType, offset, limit });

export const fetchThreadStory = (subjectType: string, subjectId: string, offset = 0, limit = 12) =>
  askAssistant<Fields>('/me/thread/story', { subjectType, subjectId, offset, limit });

export const fetchThreadSectionStory = (
  anchorType: string,
  anchorId: string,
  subjectType: string,
  offset = 0,
  limit = 12,
) => askAssistant<Fields>('/me/thread/section', { anchorType, anchorId, subjectType, offset, limit });

export const fetchClaimAudit = (claimId: string) => askAssistant<ClaimAudit>('/me/claims', { claimId });

/** The newest published version of a guided procedure. */
export async function getSOPByKey(companyId: string, sopKey: string): Promise<SopRow | null> {
  // Sorting by falling version and taking one row finds the newest: of the published versions 1, 2
  // and 3 it is 3, and an unpublished 4 is passed over. `maybeSingle` makes "no such procedure"
  // null instead of an error.
  const { data, error } = await withTimeout(
    supabase
      .from('sops')
      .select('id, sop_key, version, title, description, steps, expected_minutes, allowed_ai_skills')
      .eq('company_id', companyId)
      .eq('sop_key', sopKey)
      .eq('status', 'published')
      .eq('is_active', true)
      .order('version', { ascending: false })
      .limit(1)
      .maybeSingle<SopRow>(),
    15_000,
    'getSOPByKey',
  );
  // The client hands back a database error as a value. Without this line a failed read would look
  // like a procedure that does not exist.
  if (error) throw new Error(`getSOPByKey: ${messageOf(error)}`);
  return data;
}
