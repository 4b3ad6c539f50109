/*
 * Keeps a text on one line in a browser by measuring it and setting a smaller font size on its
 * element.
 */
import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { FittedTextProps } from './FittedText';

/** The browser ignores `adjustsFontSizeToFit`, so the line is measured here. */
export function FittedText(props: FittedTextProps) {
  const text = useRef<Text>(null);
  function fit() {
    const line = text.current as unknown as HTMLElement | null;
    if (!line) return;
    const { fontSize } = StyleSheet.flatten(props.style) ?? {};
    // Goes back to the styled size first: measured at an already reduced size, the line could
    // never grow again.
    line.style.fontSize = fontSize ? `${fontSize}px` : '';
    if (line.scrollWidth <= line.clientWidth) return;
    // The widths come rounded.
    const scale = (line.clientWidth - 1) / line.scrollWidth;
    // With 101 pixels of room and a line of 200, a 20px font becomes 10px.
    line.style.fontSize = `${Number.parseFloat(getComputedStyle(line).fontSize) * scale}px`;
  }
  // Without a dependency list this runs after every render, before the browser paints; `onLayout`
  // covers changes of size between renders.
  useLayoutEffect(fit);
  return <Text {...props} ref={text} numberOfLines={1} onLayout={fit} />;
}
