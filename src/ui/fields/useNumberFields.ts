import { useCallback, useState } from 'react';

export interface NumberFields {
  /** One of the fields shows that its text can't be taken. Nothing may be saved then: its null is not "left empty". */
  unreadable: boolean;
  /** Counts a field as unreadable until the answered function is called. */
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
