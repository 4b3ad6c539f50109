import { type StyleProp, Text, type TextStyle } from 'react-native';

export interface FittedTextProps {
  style?: StyleProp<TextStyle>;
  children: string;
}

/** One line that grows smaller where it lacks the room: an amount that is broken or cut reads as another. */
export const FittedText = (props: FittedTextProps) => (
  <Text {...props} numberOfLines={1} adjustsFontSizeToFit />
);
