import { fireEvent, render, screen } from '@testing-library/react-native';
import { createElement, useState } from 'react';
import type { WebViewProps } from 'react-native-webview';
import { SignaturePad } from './SignaturePad';

/** Like Android's: once the process of its page has been ended, it says nothing more. */
function MockWebView({ onMessage, onRenderProcessGone, ...props }: WebViewProps) {
  // Belongs to one mounted instance: a re-render keeps it dead, and only a new mount starts alive.
  const [isDead, setDead] = useState(false);
  const end = (event: never) => {
    setDead(true);
    onRenderProcessGone?.(event);
  };
  return createElement('WebView', { ...props, onMessage: isDead ? () => {} : onMessage, onEnd: end });
}
// Jest lifts this call above the imports, and lets its factory use an outside name only if that
// begins with "mock" in any case. Renaming the component would break the test.
jest.mock('react-native-webview', () => ({ WebView: MockWebView }));

test('after a call in which Android has ended its page, the pad can be signed again', () => {
  const hold = jest.fn();
  render(<SignaturePad onCapture={hold} />);
  const sign = (dataUrl: string) => {
    const data = JSON.stringify({ type: 'signature', dataUrl });
    // Looks the view up anew each time, so the second signature goes to whichever instance is
    // mounted by then.
    fireEvent(screen.getByLabelText('Signature'), 'message', { nativeEvent: { data } });
  };
  sign('before');
  fireEvent(screen.getByLabelText('Signature'), 'end');
  sign('after');
  expect(hold.mock.calls).toEqual([['before'], ['after']]);
});
