import type { EnvironmentContext, JestEnvironmentConfig } from '@jest/environment';
import { TestEnvironment } from 'jest-environment-node';
import WebSocket from 'ws';
import { ask, type Opened } from './channel';

/**
 * For test files that need the backend: each has a database of its own with the schema, and the app's clients are pointed to
 * it. The option `demo` adds the demo companies' rows:
 *
 *     @jest-environment ./backend/testing/environment.ts
 *     @jest-environment-options {"demo": true}
 */
export default class BackendEnvironment extends TestEnvironment {
  private readonly demo: boolean;
  private url = '';

  constructor(config: JestEnvironmentConfig, context: EnvironmentContext) {
    super(config, context);
    this.demo = config.projectConfig.testEnvironmentOptions.demo === true;
  }

  override async setup() {
    await super.setup();
    const { settings, faults } = await ask<Opened>(this.demo ? '/open?demo' : '/open');
    this.url = settings.supabaseUrl ?? '';
    // A phone and a browser have a WebSocket of their own.
    Object.assign(this.global, { vorkaSettings: settings, schemaFaults: faults, WebSocket });
  }

  override async teardown() {
    if (this.url) await ask(`/close?url=${encodeURIComponent(this.url)}`);
    await super.teardown();
  }
}
