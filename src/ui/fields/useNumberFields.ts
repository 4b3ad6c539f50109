import { useCallback, useState } from 'react';

export interface NumberFields {
  /** Whether any field holds a text that can't be read. The form must not be saved then: the field's null doesn't mean "left empty". */
  unreadable: boolean;
  /** Called by a field while its text can't be read. The answered function ends that. */
  hold: () => () => void;
}

/**
 * Lets a form tell an unreadable number from one that was left out.
 *
 *     const numbers = useNumberFields();
 *     <NumberField fields={numbers} value={cost} onChange={setCost} />
 *     <Button disabled={numbers.unreadable} onPress={save} />
 */
export function useNumberFields(): NumberFields {
  const [count, setCount] = useState(0);
  const hold = useCallback(() => {
    setCount((held) => held + 1);
    return () => setCount((held) => held - 1);
  }, []);
  return { unreadable: count > 0, hold };
}
