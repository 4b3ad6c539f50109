import type pg from 'pg';
import { openDatabase } from '../server/postgres/database';
import { identifier } from '../server/postgres/identifier';
import { loadSchema } from '../server/postgres/schema';

/** With the schema alone, or with the demo companies' rows as well. */
export type Template = 'empty' | 'demo';

interface Made {
  name: string;
  faults: string[];
}

/** Databases that are made once in a run and then copied for each test file. */
export class Templates {
  private readonly made = new Map<Template, Promise<Made>>();

  constructor(private readonly connection: (database: string) => pg.ClientConfig) {}

  get(template: Template): Promise<Made> {
    const known = this.made.get(template) ?? this.make(template);
    this.made.set(template, known);
    return known;
  }

  async copy(template: string, name: string) {
    await this.administer(`create database ${identifier(name)} template ${identifier(template)}`);
  }

  private async make(template: Template): Promise<Made> {
    const name = `template_${template}`;
    if (template === 'empty') {
      await this.copy('template0', name);
      const faults = await this.fill(name, loadSchema);
      for (const fault of faults) console.error(fault);
      return { name, faults };
    }
    const { faults } = await this.get('empty');
    await this.copy('template_empty', name);
    const { seed } = await import('../demo/seed');
    await this.fill(name, seed);
    return { name, faults };
  }

  private async fill<T>(name: string, work: (db: ReturnType<typeof openDatabase>) => Promise<T>): Promise<T> {
    const db = openDatabase(this.connection(name));
    try {
      return await work(db);
    } finally {
      await db.close();
    }
  }

  private async administer(sql: string) {
    const db = openDatabase(this.connection('postgres'));
    try {
      await db.exec(sql);
    } finally {
      await db.close();
    }
  }
}
