/*
 * Shows the brand's two images, each sized from one given side so that its proportions hold.
 */
import { Image, type ImageStyle, type StyleProp } from 'react-native';

interface MarkProps {
  height?: number;
  style?: StyleProp<ImageStyle>;
}

/** The brand mark; slightly wider than high. */
export function VorkaMark({ height = 40, style }: MarkProps) {
  // The width follows from the height: 40 gives 40 × 74 / 63, about 47. A caller's `style` comes
  // last and can override both.
  return (
    <Image
      source={require('../../assets/brand/mark.png')}
      accessibilityLabel="VORKA"
      resizeMode="contain"
      style={[{ width: (height * 74) / 63, height }, style]}
    />
  );
}

interface WordmarkProps {
  width?: number;
  tone?: 'dark' | 'light';
  style?: StyleProp<ImageStyle>;
}

/**
 * Here the width leads: 160 gives 160 × 23 / 152, about 24 high. The 'light' tone takes the white
 * image.
 */
export function VorkaWordmark({ width = 160, tone = 'dark', style }: WordmarkProps) {
  return (
    <Image
      source={
        tone === 'light'
          ? require('../../assets/brand/wordmark-white.png')
          : require('../../assets/brand/wordmark-dark.png')
      }
      accessibilityLabel="VORKA"
      resizeMode="contain"
      style={[{ width, height: (width * 23) / 152 }, style]}
    />
  );
}
