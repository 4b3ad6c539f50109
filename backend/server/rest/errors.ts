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

/** The HTTP statuses of the database's errors, by the first letters of their codes. Any other is 400. */
const CODES_OF_STATUS: [status: number, codes: RegExp][] = [
  // The app sends only the publishable key, so to the database nobody is signed in: "permission denied" is a 401 and not a 403.
  [401, /^42501/],
  [403, /^(0L|0P|28)/],
  [404, /^(42883|42P01)/],
  [405, /^25006/],
  [409, /^(23503|23505)/],
  [503, /^(08|53(?!400)|57P01)/],
  [500, /^(09|25|2D|38|39|3B|40|42P17|53|54|55|57|58|F0|HV|P0(?!001)|XX)/],
];

function statusOf(code: string): number {
  // A procedure chooses a status of its own by raising an error with the code PT and that status.
  const [, chosen] = /^PT(\d{3})$/.exec(code) ?? [];
  return chosen ? Number(chosen) : (CODES_OF_STATUS.find(([, codes]) => codes.test(code))?.[0] ?? 400);
}

interface DatabaseError {
  code: string;
  message: string;
  detail?: string;
  hint?: string;
}

function isDatabaseError(error: unknown): error is DatabaseError {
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
    const { code, message, detail = null, hint = null } = error;
    return json(statusOf(code), { code, message, details: detail, hint });
  }
  return json(500, { code: 'XX000', message: String(error), details: null, hint: null });
}
