import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { chownSync, existsSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { asUser } from './programs';
import { schemaFiles } from './schema';

const STARTING = 'starting';

/** Where a backend keeps its rows between starts. */
export class DataFolder {
  readonly path: string;

  constructor(wanted: string) {
    this.path = reachableFolder(resolve(wanted));
  }

  /**
   * "current" when the folder holds a complete database with the present schema, "older schema" when the SQL files have changed
   * since. "empty" also when the seeding was interrupted.
   */
  get state(): 'empty' | 'current' | 'older schema' {
    if (!existsSync(this.schemaMark)) return 'empty';
    return readFileSync(this.schemaMark, 'utf8') === schemaHash() ? 'current' : 'older schema';
  }

  markComplete() {
    writeFileSync(this.schemaMark, schemaHash());
  }

  forgetRows() {
    rmSync(this.schemaMark, { force: true });
  }

  /** The address of the backend that is running on this folder. */
  async runningAt(): Promise<string | undefined> {
    if (!existsSync(this.addressFile)) return undefined;
    const url = readFileSync(this.addressFile, 'utf8');
    const age = Date.now() - statSync(this.addressFile).mtimeMs;
    if (url === STARTING && age < 15_000) {
      throw new Error('Another backend is just starting on these rows: try again in a moment.');
    }
    // Another program may have taken the port since. Only the backend of this folder answers with its path.
    const answer = await fetch(`${url}/data-folder`).then(
      (response) => response.text(),
      () => '',
    );
    return answer === this.path ? url : undefined;
  }

  markStarting() {
    writeFileSync(this.addressFile, STARTING);
  }

  markRunning(url: string) {
    writeFileSync(this.addressFile, url);
  }

  markStopped() {
    rmSync(this.addressFile, { force: true });
  }

  private get schemaMark() {
    return join(this.path, 'schema');
  }

  private get addressFile() {
    return join(this.path, 'address');
  }
}

function schemaHash(): string {
  const hash = createHash('sha256');
  for (const file of schemaFiles()) hash.update(readFileSync(file));
  return hash.digest('hex');
}

/**
 * PostgreSQL refuses to run as root, so it runs as "nobody", who can't write to a folder in root's home. Then a folder in
 * /var/lib is used instead.
 */
function reachableFolder(wanted: string): string {
  mkdirSync(wanted, { recursive: true });
  if (asUser.uid === undefined) return wanted;
  chownSync(wanted, asUser.uid, asUser.gid);
  if (spawnSync('test', ['-w', wanted], asUser).status === 0) return wanted;
  const name = createHash('sha256').update(wanted).digest('hex').slice(0, 12);
  const other = join('/var/lib/vorka-backend', name);
  mkdirSync(other, { recursive: true });
  chownSync(other, asUser.uid, asUser.gid);
  return other;
}
