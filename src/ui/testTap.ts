import { fireEvent } from '@testing-library/react-native/pure';
import type { ReactTestInstance } from 'react-test-renderer';

/** Taps a button as a phone does: whatever stands around it, also around a layer, is asked first whether it takes the touch. */
export function tap(button: ReactTestInstance, timestamp: number, pageX = 0) {
  const nativeEvent = { timestamp, pageX, pageY: 0 };
  for (let around = button.parent; around; around = around.parent) {
    if (typeof around.type === 'string' && around.props.onStartShouldSetResponderCapture?.({ nativeEvent }))
      return;
  }
  fireEvent.press(button);
}
