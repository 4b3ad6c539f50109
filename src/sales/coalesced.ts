/**
 * Runs a task once at a time, such as a read. Calls that come while it runs share one further run, which sees what has changed
 * since the first began. The task must not throw.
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
