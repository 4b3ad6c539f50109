import { useIsFocused } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';

/**
 * Gives the status bar its colour while the screen is in front. It stands by itself, since whatever calls `useIsFocused` is drawn anew
 * whenever the screen comes or goes.
 */
export const ScreenStatusBar = ({ style }: { style: 'light' | 'dark' }) =>
  useIsFocused() && <StatusBar style={style} />;
