import {
  DeviceEventEmitter,
  Keyboard,
  KeyboardAvoidingView,
  type KeyboardAvoidingViewProps,
  Platform,
} from 'react-native';
import { useKeyboardShown } from './useKeyboardShown';

/** Android tells only of a keyboard that opens. What is drawn while one is up hears of it here, as a field inside takes the cursor. */
function repeatKeyboardShown() {
  const endCoordinates = Keyboard.metrics();
  if (endCoordinates) DeviceEventEmitter.emit('keyboardDidShow', { endCoordinates });
}

/**
 * Gives up the keyboard's height while the keyboard shows. As it closes, Android reports what is left between the system bars,
 * which would leave a strip of their height free.
 */
export function AboveKeyboard(props: Omit<KeyboardAvoidingViewProps, 'behavior' | 'enabled'>) {
  const shown = useKeyboardShown();
  return (
    <KeyboardAvoidingView
      behavior="padding"
      enabled={shown || Platform.OS === 'ios'}
      onFocus={repeatKeyboardShown}
      {...props}
    />
  );
}
