import { type StyleProp, Text, type TextStyle } from 'react-native';

export interface FittedTextProps {
  style?: StyleProp<TextStyle>;
  children: string;
}

/** One line that shrinks where there is too little room: an amount that was cut or wrapped could be read as another one. */
export const FittedText = (props: FittedTextProps) => (
  <Text {...props} numberOfLines={1} adjustsFontSizeToFit />
);
