import { Dimensions } from 'react-native';

/** The window's width when the app started; it does not follow later changes. */
export const SCREEN_WIDTH = Dimensions.get('window').width;
