/** Runs steps one after another: each starts when the one before it has ended, whether it succeeded or not. */
export function oneAtATime() {
  let last: Promise<unknown> = Promise.resolve();
  return <Answer>(step: () => Promise<Answer>): Promise<Answer> => {
    const turn = last.then(step);
    last = turn.catch(() => {});
    return turn;
  };
}
