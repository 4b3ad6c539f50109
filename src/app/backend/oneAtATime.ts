/** A line of steps: each starts when the one before it has ended, well or badly, and answers its own outcome. */
export function oneAtATime() {
  let last: Promise<unknown> = Promise.resolve();
  return <Answer>(step: () => Promise<Answer>): Promise<Answer> => {
    const turn = last.then(step);
    last = turn.catch(() => {});
    return turn;
  };
}
