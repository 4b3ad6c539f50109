/** A refusal that the client library hands to its caller as `error`. */
export class RestError extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details: string | object | null = null,
    readonly hint: string | null = null,
  ) {
    super(message);
  }
}

export interface Answer {
  status: number;
  headers?: Record<string, string>;
  body?: string;
}

/** The status that goes with the beginning of a database error's code. */
const statusOfCode: [prefix: string, status: number][] = [
  ['23503', 409],
  ['23505', 409],
  ['42883', 404],
  ['42P01', 404],
  ['42501', 403],
  ['21', 400],
  ['22', 400],
  ['23', 400],
  ['42', 400],
  ['P0001', 400],
  ['08', 503],
  ['53', 503],
];

interface DatabaseError {
  code: string;
  message: string;
  detail?: string;
  hint?: string;
}

export function isDatabaseError(error: unknown): error is DatabaseError {
  return error instanceof Error && 'code' in error && /^[0-9A-Z]{5}$/.test(String(error.code));
}

export function errorAnswer(error: unknown): Answer {
  const json = (status: number, body: object) => ({
    status,
    headers: { 'content-type': 'application/json; charset=utf-8' },
    body: JSON.stringify(body),
  });
  if (error instanceof RestError) {
    const { status, code, message, details, hint } = error;
    return json(status, { code, message, details, hint });
  }
  if (isDatabaseError(error)) {
    const status = statusOfCode.find(([prefix]) => error.code.startsWith(prefix))?.[1] ?? 500;
    const { code, message, detail = null, hint = null } = error;
    return json(status, { code, message, details: detail, hint });
  }
  return json(500, { code: 'XX000', message: String(error), details: null, hint: null });
}
