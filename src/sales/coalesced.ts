/**
 * A task that runs once at a time. Asked for again while it runs, it runs once more afterwards, and everybody who asked
 * meanwhile waits for that second run: it sees what they have changed. The task reports its failures itself.
 */
export function coalesced(task: () => Promise<void>) {
  let running: Promise<void> | null = null;
  let next: Promise<void> | null = null;

  function run(): Promise<void> {
    if (running !== null) {
      next ??= running.then(() => {
        next = null;
        return run();
      });
      return next;
    }
    running = task().finally(() => {
      running = null;
    });
    return running;
  }
  return run;
}
