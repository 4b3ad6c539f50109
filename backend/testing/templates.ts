import type pg from 'pg';
import { type Database, openDatabase } from '../server/postgres/database';
import { identifier } from '../server/postgres/identifier';
import { loadSchema } from '../server/postgres/schema';

/** With the schema alone, or with the demo companies' rows as well. */
export type Template = 'empty' | 'demo';

/** Databases that are made once in a run and then copied for each test file. */
export class Templates {
  private readonly made = new Map<Template, Promise<string>>();

  constructor(private readonly connection: (database: string) => pg.ClientConfig) {}

  /** Answers the name of its database. */
  get(template: Template): Promise<string> {
    const known = this.made.get(template) ?? this.make(template);
    this.made.set(template, known);
    return known;
  }

  async copy(template: string, name: string) {
    await this.inDatabase('postgres', (db) =>
      db.exec(`create database ${identifier(name)} template ${identifier(template)}`),
    );
  }

  private async make(template: Template): Promise<string> {
    const name = `template_${template}`;
    if (template === 'empty') {
      await this.copy('template0', name);
      await this.inDatabase(name, loadSchema);
    } else {
      await this.copy(await this.get('empty'), name);
      const { seed } = await import('../demo/seed');
      await this.inDatabase(name, seed);
    }
    return name;
  }

  private async inDatabase(name: string, work: (db: Database) => Promise<void>) {
    const db = openDatabase(this.connection(name));
    try {
      await work(db);
    } finally {
      await db.close();
    }
  }
}
