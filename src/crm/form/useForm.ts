import { useState } from 'react';

type TextKeys<Values> = { [Key in keyof Values]: string extends Values[Key] ? Key : never }[keyof Values];

/** What a form holds. */
export function useForm<Values extends object>(initial: Values) {
  const [values, setValues] = useState(initial);
  const set =
    <Key extends keyof Values>(key: Key) =>
    (value: Values[Key]) =>
      setValues((before) => ({ ...before, [key]: value }));
  return {
    values,
    set,
    /** The props of a text field. */
    text: (key: TextKeys<Values>) => ({
      value: values[key] as string,
      onChangeText: set(key) as (text: string) => void,
    }),
    /** The props of chips or of a picker. */
    choice: <Key extends keyof Values>(key: Key) => ({ value: values[key], onChange: set(key) }),
  };
}

/** The messages show from the first press on, and from then on the button is off while one stands. */
export function useSubmit<Name extends string>(problems: Record<Name, string | false>, save: () => void) {
  const [attempted, setAttempted] = useState(false);
  const valid = !Object.values(problems).some(Boolean);
  return {
    errorOf: (name: Name) => attempted && problems[name],
    button: {
      disabled: attempted && !valid,
      onPress: () => {
        setAttempted(true);
        if (valid) save();
      },
    },
  };
}
