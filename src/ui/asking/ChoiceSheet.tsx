import { useSyncExternalStore } from 'react';
import { listenerSet } from '@/app/backend/listeners';
import { noteAnswer } from './alerts';
import { askingScreen, type IsGone } from './askingScreen';
import { type Choice, ChoiceList, type Question } from './ChoiceList';

let waiting: readonly Question[] = [];
const askedBy = new WeakMap<Question, string | undefined>();
const listeners = listenerSet();

function update(questions: readonly Question[]) {
  waiting = questions;
  listeners.tell();
}

/** Asks for one of any number of options; null when the user chooses none. Questions are put one after another. */
export function choose<Value>(choice: Choice<Value>): Promise<Value | null> {
  return new Promise((resolve) => {
    const question: Question = {
      choice,
      answer: (value) => {
        noteAnswer();
        update(waiting.filter((other) => other !== question));
        resolve(value as Value | null);
      },
    };
    askedBy.set(question, askingScreen());
    update([...waiting, question]);
  });
}

/** Ends, without a choice, the questions of screens that have been closed. */
export function withdrawChoices(isGone: IsGone) {
  for (const question of waiting) if (isGone(askedBy.get(question))) question.answer(null);
}

/** Draws the question that `choose` asks; stands once, at the top of the app. */
export function ChoiceSheetHost() {
  const question = useSyncExternalStore(
    listeners.subscribe,
    () => waiting[0],
    () => undefined,
  );
  if (!question) return null;
  return <ChoiceList {...question} />;
}
