import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

/**
 * For a field whose text is taken when it loses the cursor. The phone's back button closes the keyboard and leaves the cursor where it is,
 * so the text is taken then, too. `take` is called again when the field is left, and must do nothing with a text that it has taken already.
 * An unfinished text, such as "12.", waits until then.
 */
export function useTakenText(take: () => void, isUnfinished = false) {
  const [editing, setEditing] = useState(false);
  const takeFinished = useEffectEvent(() => {
    if (!isUnfinished) take();
  });
  useEffect(() => {
    if (!editing) return;
    const subscription = Keyboard.addListener('keyboardDidHide', () => takeFinished());
    return () => subscription.remove();
  }, [editing]);
  return {
    onFocus: () => setEditing(true),
    onBlur() {
      setEditing(false);
      take();
    },
  };
}
