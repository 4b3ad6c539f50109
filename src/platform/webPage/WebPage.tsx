import { useImperativeHandle, useMemo, useRef, useState } from 'react';
import { WebView } from 'react-native-webview';
import type { WebPageProps } from './WebPage.types';

// The page's address. Nothing is loaded from it, but only pages from a secure origin may ask for the position.
const HOME = 'http://localhost/';
// All origins, since the phone would open any other in its browser. Links are refused below instead.
const EVERY_ORIGIN = ['*'];

export function WebPage({ ref, html, title, style, mayLocate = false, onMessage }: WebPageProps) {
  const view = useRef<WebView>(null);
  const [restarts, setRestarts] = useState(0);
  const source = useMemo(() => ({ html, baseUrl: HOME }), [html]);
  useImperativeHandle(ref, () => ({ postMessage: (text) => view.current?.postMessage(text) }), []);
  return (
    <WebView
      // Android ends the process of a page when memory runs short, as in a call. That view stays dead, so another takes its place.
      key={restarts}
      onRenderProcessGone={() => setRestarts(restarts + 1)}
      ref={view}
      source={source}
      accessibilityLabel={title}
      containerStyle={style}
      originWhitelist={EVERY_ORIGIN}
      onShouldStartLoadWithRequest={({ url }) => url === HOME || url === 'about:blank'}
      setSupportMultipleWindows={false}
      geolocationEnabled={mayLocate}
      domStorageEnabled
      scrollEnabled={false}
      // A touch that begins on the page stays with it: no list around it takes a quick stroke for a scroll.
      nestedScrollEnabled
      bounces={false}
      overScrollMode="never"
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      onMessage={({ nativeEvent }) => onMessage?.(nativeEvent.data)}
    />
  );
}
