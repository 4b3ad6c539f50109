import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface WebPageHandle {
  /** The page hears it as a "message" event: on its document on Android, elsewhere on its window. */
  postMessage(text: string): void;
}

/** A page of our own making. It does not scroll and follows no link; another `html` loads it afresh. */
export interface WebPageProps {
  ref?: Ref<WebPageHandle>;
  html: string;
  /** What a screen reader, and a journey, calls the page. */
  title: string;
  style?: StyleProp<ViewStyle>;
  mayLocate?: boolean;
  /** What the page sent with `window.ReactNativeWebView.postMessage`. */
  onMessage?: (text: string) => void;
}
