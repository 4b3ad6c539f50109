import type { EnvironmentContext, JestEnvironmentConfig } from '@jest/environment';
import { TestEnvironment } from 'jest-environment-node';
import WebSocket from 'ws';
import type { Settings } from '@/app/settings';
import { ask } from './channel';

/**
 * For test files that need the backend: each has a database of its own with the schema, and the app's clients are pointed to
 * it. The option `demo` adds the demo companies' rows; `"additions": false` leaves out `additions.sql`, as in a project where
 * nobody has run it yet; `"habits": "other"` runs `otherHabits.sql`:
 *
 *     @jest-environment ./backend/testing/environment.ts
 *     @jest-environment-options {"demo": true}
 */
export default class BackendEnvironment extends TestEnvironment {
  private readonly template: string;
  private readonly timers: NodeJS.Timeout[] = [];
  private url = '';
  private ended = false;

  constructor(config: JestEnvironmentConfig, context: EnvironmentContext) {
    super(config, context);
    const { demo, additions, habits } = config.projectConfig.testEnvironmentOptions;
    this.template = [
      demo === true && 'demo',
      additions === false && 'plain',
      habits === 'other' && 'otherHabits',
    ]
      .filter(Boolean)
      .join('&');
  }

  override async setup() {
    await super.setup();
    const settings = await ask<Partial<Settings>>(`/open?${this.template}`);
    this.url = settings.supabaseUrl ?? '';
    // A phone and a browser have a WebSocket of their own.
    Object.assign(this.global, { vorkaSettings: settings, WebSocket });
    this.global.setTimeout = this.remembered(this.global.setTimeout);
    this.global.setInterval = this.remembered(this.global.setInterval);
  }

  /** The clients' timers would keep the process waiting after the last test. */
  private remembered<Start extends typeof setTimeout | typeof setInterval>(start: Start): Start {
    return new Proxy(start, {
      apply: (target, self, args) => {
        const timer = Reflect.apply(target, self, args);
        // A client whose socket is closed under it sets a timer to connect again.
        if (this.ended) clearTimeout(timer);
        else this.timers.push(timer);
        return timer;
      },
    });
  }

  override async teardown() {
    this.ended = true;
    for (const timer of this.timers) clearTimeout(timer);
    if (this.url) await ask(`/close?url=${encodeURIComponent(this.url)}`);
    await super.teardown();
  }
}
