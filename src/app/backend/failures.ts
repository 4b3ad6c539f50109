/**
 * What a failed request means. Every reader asks here, so that a lost network is never taken for an empty list or for a
 * signed-out user.
 */
interface Failure {
  code?: unknown;
  name?: unknown;
  message?: unknown;
  status?: unknown;
  cause?: unknown;
  context?: unknown;
}

const asFailure = (error: unknown): Failure =>
  typeof error === 'object' && error !== null ? (error as Failure) : { message: error };

const hasCode = (error: unknown, ...codes: string[]) => codes.includes(String(asFailure(error).code));

/** What browsers call a lost network. */
const BROWSER_WORDS = /^(?:failed to fetch(?: \(.*\))?|load failed|networkerror when.*)$/i;

/** A gateway or a captive network has answered with a web page of its own. */
export const isWebPage = (text: string) => /^\s*<|<html|<!doctype/i.test(text);

export const SERVER_AWAY = "The server can't be reached right now. Please try again.";

const NO_RIGHT = "The backend doesn't give the app the right to do this. Please tell your administrator.";

/** For failures whose own words say nothing to an employee. They are found by their code, since each version of the backend words them differently. */
const WORDS_FOR: Record<string, string> = {
  PGRST116: 'The record was not found',
  '40P01': 'Others are changing this at the same time. Please try again.',
  '42501': NO_RIGHT,
};

/** The text that describes a failure, or the fallback when it brings none. */
export function messageOf(error: unknown, fallback = 'Something went wrong'): string {
  const { code, name, message } = asFailure(error);
  const known = WORDS_FOR[String(code)];
  if (known) return known;
  if (typeof message !== 'string' || !message) return fallback;
  if (isWebPage(message)) return SERVER_AWAY;
  // The client puts the name of a network failure before its words.
  const [, failure = name, words = message] = /^(TypeError|AbortError): (.*)/s.exec(message) ?? [];
  if (failure === 'AbortError') return 'Network request timed out';
  return BROWSER_WORDS.test(words) ? 'Network request failed' : words;
}

/**
 * What a screen says whose read has failed: its own words, which blame the connection, unless the app lacks the right to read. That passes
 * only when somebody gives it.
 */
export const whyFailed = (error: unknown, connectionWords: string) =>
  messageOf(error).endsWith(NO_RIGHT) ? NO_RIGHT : connectionWords;

/** "Failed to fetch" are a browser's words; "Failed to fetch invoices: …" are ours and name the reason after them. */
const NETWORK_WORDS =
  /network request failed|failed to fetch(?! \w)|fetch failed|network error|load failed|networkerror|internet connection|econnrefused|enotfound|timed out|aborterror|operation was aborted|^(?:aborted|timeout)$/i;

/** The request never got an answer: no network, no server, or no time left. */
export function isNoNetwork(error: unknown): boolean {
  const failure = asFailure(error);
  // A service's refusal is an answer, whatever its words.
  if (error instanceof Error && Number(failure.status) >= 400) return false;
  if (hasCode(error, 'NetworkError', 'ECONNREFUSED', 'ENOTFOUND', 'ETIMEDOUT')) return true;
  if (failure.name === 'AbortError' || failure.name === 'NetworkError') return true;
  if (NETWORK_WORDS.test(String(failure.message ?? ''))) return true;
  return [failure.cause, failure.context].some(
    (inner) => inner instanceof Error && inner !== error && isNoNetwork(inner),
  );
}

/** An exactly-one read found nothing, or a change no row. */
export const isNoRow = (error: unknown) => hasCode(error, 'PGRST116', 'P0002');
/** The page asked for begins behind the last row, which happens when rows have left the list since the page before. */
export const isPastTheEnd = (error: unknown) => hasCode(error, 'PGRST103');
/** The row exists already. */
export const isDuplicate = (error: unknown) => hasCode(error, '23505');
/** Where the table was to be read with its relations, older backends say that these are missing (PGRST200). */
export const isMissingTable = (error: unknown) => hasCode(error, '42P01', 'PGRST205', 'PGRST200');
export const isMissingColumn = (error: unknown) => hasCode(error, '42703', 'PGRST204');
export const isMissingProcedure = (error: unknown) => hasCode(error, '42883', 'PGRST202');

/** A procedure that is to say whether it has succeeded has answered nothing. */
export const isEmptyAnswer = (error: unknown) => hasCode(error, 'VK404');

/** The database is away, overloaded, locked or for reading only, or has broken the statement off. */
const PASSING_CODES = /^(?:08|25006|40|53|55P03|57|PGRST00|XX000)/;

/** A service other than the database has said no, with this HTTP status. */
export class RequestFailed extends Error {
  constructor(
    message: string,
    readonly status: number,
  ) {
    super(message);
  }
}

/** The service is away, overloaded, for reading only, or busy with the same thing. */
const isPassingStatus = (status: number) => status >= 500 || [405, 408, 409, 425, 429].includes(status);

/** The failure of this kind that an error is, or came of. */
export function causeOf<Kind extends Error>(
  error: unknown,
  kind: abstract new (...args: never[]) => Kind,
): Kind | null {
  if (!(error instanceof Error)) return null;
  return error instanceof kind ? error : causeOf(error.cause, kind);
}

/** The failure will pass, and the same request is worth sending later: unlike a refusal, the backend's or one of our own rules'. */
export function isPassing(error: unknown): boolean {
  if (!error) return false;
  if (isNoNetwork(error)) return true;
  const { status, code, name, cause } = asFailure(error);
  if (Number(status) >= 400) return isPassingStatus(Number(status));
  if (code) return PASSING_CODES.test(String(code));
  if (cause) return isPassing(cause);
  // An answer without a code is a gateway's, not the database's.
  return !(error instanceof Error) || name === 'PostgrestError';
}

/** What couldn't be done, in words for the user, followed by the backend's reason: "Failed to <do something>: <reason>". */
export const failedTo = (doSomething: string, error: unknown) =>
  new Error(`Failed to ${doSomething}: ${messageOf(error)}`, { cause: error });

/** For a `catch`: the one failure that is expected has its answer, and every other stays a failure. */
export const fallBackOn =
  <Answer>(isExpected: (error: unknown) => boolean, answer: () => Answer) =>
  (error: unknown): Answer => {
    if (isExpected(error)) return answer();
    throw error;
  };

/** A backend that lacks the table has no rows of it. */
export const noneWithoutTable = fallBackOn(isMissingTable, (): never[] => []);
