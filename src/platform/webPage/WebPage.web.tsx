import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import type { WebPageProps } from './WebPage.types';

/** Gives the page the bridge that it has on a phone, and keeps it from following links. */
const BRIDGE = `<script>
window.ReactNativeWebView = { postMessage: (text) => parent.postMessage(text, '*') };
addEventListener('click', (event) => event.target.closest?.('a, area') && event.preventDefault(), true);
</script>`;

const FILL = { position: 'absolute', width: '100%', height: '100%', border: 0 } as const;

export function WebPage({ ref, html, title, style, mayLocate, onMessage }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source === frame.current?.contentWindow && typeof data === 'string') onMessage?.(data);
  });
  useEffect(() => {
    const listener = (event: MessageEvent) => hear(event);
    window.addEventListener('message', listener);
    return () => window.removeEventListener('message', listener);
  }, []);
  useImperativeHandle(
    ref,
    () => ({ postMessage: (text) => frame.current?.contentWindow?.postMessage(text, '*') }),
    [],
  );
  return (
    <View style={[{ flex: 1 }, style]}>
      {/* A new frame for a new page: loading it into the old one would add a step to the browser's back button. */}
      <iframe
        key={html}
        ref={frame}
        title={title}
        sandbox="allow-scripts"
        allow={mayLocate ? 'geolocation *' : undefined}
        srcDoc={html.replace(/^\s*(<!doctype[^>]*>)?/i, (start) => start + BRIDGE)}
        style={FILL}
      />
    </View>
  );
}
