import type { Circus } from '@jest/types';
import BackendEnvironment from '../../backend/testing/environment';

/** Keeps a picture of every phone as it is at the moment when a journey fails. */
export default class JourneyEnvironment extends BackendEnvironment {
  override async setup() {
    await super.setup();
    // In an older Node a test's own `Symbol` lacks this, and the browser's driver needs it for a frame with a process of its own.
    Reflect.set(this.global.Symbol, 'dispose', Symbol.dispose);
  }

  async handleTestEvent(event: Circus.Event) {
    if (event.name !== 'test_fn_failure') return;
    const pictures = await this.global.picturePhones?.(event.test.name);
    for (const picture of pictures ?? []) console.error(`A phone of the failed journey: ${picture}`);
  }
}
