import type { Database } from './postgres/database';

/** What a service of the backend may use. */
export interface Services {
  db: Database;
  /** The address under which the client reached this backend, without a slash at the end. */
  url: string;
  /** Writes a failure to the terminal that the backend runs in. */
  log(line: string): void;
  /** Shows there what production sends to a person, by e-mail or WhatsApp. Tests have no reader for it. */
  show(message: string): void;
}

/** A part of the backend that answers every request whose path begins with its prefix, such as "/identity". */
export interface Service {
  prefix: string;
  handle(request: Request, services: Services): Promise<Response>;
}

export type ServerlessFunction = (request: Request, services: Services) => Promise<Response>;
