export interface Request {
  address: string;
  round: number;
  ms: number;
  bytes: number;
  failed: boolean;
}

export interface Visit {
  /** Milliseconds from the tap until the new screen's first words are drawn. */
  frame: number;
  /** … and until the last answer that changes the screen is drawn. */
  content: number;
  requests: Request[];
  /** What the visit has added to the page. */
  elements: number;
}

/**
 * Taps, and watches until the app has nothing more to ask or draw. `inRounds` holds the answers back: the first ones for a
 * second or until the frame stands, and all until their whole round is in, so that rounds are counted the same on any machine.
 */
export type Stopwatch = (tap: () => void, inRounds?: boolean) => Promise<Visit>;

declare global {
  var stopwatch: Stopwatch;
}

/** Runs in the page before the app does, so it can use nothing from outside itself. */
export function installStopwatch() {
  const QUIET = 120;
  const GIVE_UP = 60_000;
  const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
  const drawn = () =>
    new Promise<number>((resolve) =>
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => resolve(performance.now());
        port2.postMessage(null);
      }),
    );

  let requests: Request[] = [];
  let held: (() => void)[] | undefined;
  let round = 1;
  let underWay = 0;
  let stirred = 0;
  let answered = false;

  const send = globalThis.fetch;
  globalThis.fetch = async (input, options) => {
    const sent = performance.now();
    const address = input instanceof Request ? input.url : String(input);
    const request = { address, round, ms: 0, bytes: 0, failed: true };
    requests.push(request);
    underWay += 1;
    try {
      const response = await send(input, options);
      const isStream = response.headers.get('content-type')?.includes('event-stream');
      if (!isStream) request.bytes = (await response.clone().arrayBuffer()).byteLength;
      request.failed = !response.ok;
      return response;
    } catch (error) {
      request.failed = !options?.signal?.aborted;
      throw error;
    } finally {
      underWay -= 1;
      request.ms = performance.now() - sent;
      if (held) await new Promise<void>((release) => held?.push(release));
      stirred = performance.now();
      answered = true;
    }
  };

  globalThis.stopwatch = async (tap, inRounds = false) => {
    requests = [];
    held = inRounds ? [] : undefined;
    round = 1;
    answered = false;
    const before = document.querySelectorAll('*').length;
    let frame: Promise<number> | undefined;
    let content: Promise<number> | undefined;
    const changes = new MutationObserver((records) => {
      if (!frame && records.some(({ addedNodes }) => [...addedNodes].some((node) => node.textContent)))
        frame = drawn();
      // What a list draws later, beyond the edge of the screen, follows no answer and is not waited for.
      if (!answered) return;
      answered = false;
      content = drawn();
      stirred = performance.now();
    });
    changes.observe(document.body, { childList: true, characterData: true, subtree: true });

    const tapped = performance.now();
    tap();
    while (!frame && performance.now() - tapped < 1000 && inRounds) await pause(5);
    await frame;
    stirred = performance.now();
    for (;;) {
      if (performance.now() - tapped > GIVE_UP) throw new Error('The screen does not come to rest.');
      const [last, asked] = [stirred, requests.length];
      await pause(QUIET);
      // On a busy machine the pause can end before work that was due earlier.
      await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 }));
      if (underWay || stirred !== last || requests.length !== asked) continue;
      if (!held?.length) break;
      round += 1;
      for (const release of held.splice(0)) release();
      await pause(0);
    }
    held = undefined;
    changes.disconnect();
    return {
      frame: ((await frame) ?? Number.NaN) - tapped,
      content: ((await (content ?? frame)) ?? Number.NaN) - tapped,
      requests,
      elements: document.querySelectorAll('*').length - before,
    };
  };
}
