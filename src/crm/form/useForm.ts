import { useState } from 'react';

type TextKeys<Values> = { [Key in keyof Values]: string extends Values[Key] ? Key : never }[keyof Values];

/** The values of a form, and the props that connect its fields to them. */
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

/**
 * The submit button of a form, and the error of each field. Errors show after the first press; from then on the button is disabled while
 * there are any.
 */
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
