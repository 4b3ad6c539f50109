import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';
import { FittedText } from '@/platform/FittedText';

/** What a letter takes of a title's line once the title has shrunk as far as it should. */
const SMALLEST_LETTER = 7.6;

interface HeaderTitleProps {
  title: string;
  /** The width that it has, where that is known. */
  room?: number;
  style: StyleProp<TextStyle>;
}

/** A screen's title is never cut: it shrinks, and where that would make it hard to read it takes another line. */
export function HeaderTitle({ title, room = Infinity, style }: HeaderTitleProps) {
  if (title.includes(' ') && title.length * SMALLEST_LETTER > room)
    return <Text style={[style, styles.wrapped]}>{title}</Text>;
  return <FittedText style={style}>{title}</FittedText>;
}

const styles = StyleSheet.create({ wrapped: { fontSize: 15, lineHeight: 18 } });
