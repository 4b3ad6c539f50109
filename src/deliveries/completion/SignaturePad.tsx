/*
 * Shows a web page to sign on, and turns its messages into callbacks. Commands go in through the
 * ref as the plain words "clear" and "save"; strokes and pictures come back as messages with a
 * `type`. Nothing is returned directly, so a caller that saves must wait for `onCapture` or
 * `onEmpty`.
 */
import { type Ref, useImperativeHandle, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { readMessage } from '@/platform/webPage/pageText';
import { WebPage } from '@/platform/webPage/WebPage';
import type { WebPageHandle } from '@/platform/webPage/WebPage.types';
import { signaturePage } from './signaturePage';

export interface SignaturePadHandle {
  clear(): void;
  /** Answered through `onCapture` or `onEmpty`. */
  save(): void;
}

interface SignaturePadProps {
  ref?: Ref<SignaturePadHandle>;
  height?: number;
  /** Calls `onCapture` after every stroke, without `save`. */
  autoCapture?: boolean;
  /** Gets a PNG as a data address. */
  onCapture: (dataUrl: string) => void;
  onEmpty?: () => void;
  onStrokeStart?: () => void;
  onStrokeEnd?: () => void;
}

export function SignaturePad({ ref, height = 180, autoCapture = false, ...on }: SignaturePadProps) {
  const page = useRef<WebPageHandle>(null);
  useImperativeHandle(
    ref,
    () => ({
      // The handle is built only once, which works because `page.current` is looked up at the time
      // of the call. With no page mounted, the command is dropped.
      clear: () => page.current?.postMessage('clear'),
      save: () => page.current?.postMessage('save'),
    }),
    [],
  );

  // A message of another type is ignored. With `autoCapture`, one stroke gives "strokestart",
  // "strokeend" and then "signature", so `onStrokeEnd` runs before the picture arrives.
  function hear(text: string) {
    const { type, dataUrl } = readMessage(text);
    // The message is just text from a page, so the address is checked to be a string that isn't
    // empty before it is passed on.
    if (type === 'signature' && typeof dataUrl === 'string' && dataUrl) on.onCapture(dataUrl);
    if (type === 'empty') on.onEmpty?.();
    if (type === 'strokestart') on.onStrokeStart?.();
    if (type === 'strokeend') on.onStrokeEnd?.();
  }

  return (
    <View style={[styles.frame, { height }]}>
      <WebPage ref={page} title="Signature" html={signaturePage(autoCapture)} onMessage={hear} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    overflow: 'hidden',
    borderRadius: 12,
    borderWidth: 1,
    borderColor: '#D1D5DB',
    backgroundColor: '#FFFFFF',
  },
});
