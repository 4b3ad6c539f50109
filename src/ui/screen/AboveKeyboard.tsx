import { KeyboardAvoidingView, type KeyboardAvoidingViewProps, Platform } from 'react-native';
import { useKeyboardShown } from './useKeyboardShown';

/**
 * Gives up the keyboard's height while the keyboard shows. As it closes, Android reports what is left between the system bars,
 * which would leave a strip of their height free.
 */
export function AboveKeyboard(props: Omit<KeyboardAvoidingViewProps, 'behavior' | 'enabled'>) {
  const shown = useKeyboardShown();
  return <KeyboardAvoidingView behavior="padding" enabled={shown || Platform.OS === 'ios'} {...props} />;
}
