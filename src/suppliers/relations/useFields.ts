import { useState } from 'react';

type TextsOf<Form> = { [Name in keyof Form]: Form[Name] extends string ? Name : never }[keyof Form];

export type Fields<Form extends object> = ReturnType<typeof useFields<Form>>;

/** What is typed into a sheet; `text` gives a `TextField` its value and takes its changes. */
export function useFields<Form extends object>(initial: Form) {
  const [form, setForm] = useState(initial);
  const set = (changes: Partial<Form>) => setForm((before) => ({ ...before, ...changes }));
  const text = (name: TextsOf<Form>) => ({
    value: form[name] as string,
    onChangeText: (typed: string) => set({ [name]: typed } as Partial<Form>),
  });
  /** Empties the form after a save, unless something was typed since. */
  const clear = () => setForm((now) => (now === form ? initial : now));
  return { form, set, text, clear };
}
