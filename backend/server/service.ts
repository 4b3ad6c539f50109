import type { Database } from './postgres/database';

/** What a service of the backend may use. */
export interface Services {
  db: Database;
  /** The address under which the client reached this backend, without a slash at the end. */
  url: string;
  /** Writes a line to the terminal that the backend runs in. */
  log(line: string): void;
}

/** A part of the backend that answers every request whose path begins with its prefix, such as "/identity". */
export interface Service {
  prefix: string;
  handle(request: Request, services: Services): Promise<Response>;
}

export type ServerlessFunction = (request: Request, services: Services) => Promise<Response>;
