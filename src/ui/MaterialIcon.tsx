import createIconSet from '@expo/vector-icons/createIconSet';

const GLYPHS = {
  'account-outline': 983059,
  'bell-outline': 983196,
  'qrcode-scan': 984115,
  store: 984284,
};

/** The icons that the app takes from a set of seven thousand: its table of names would add 180 KB. */
export const MaterialIcon = createIconSet(
  GLYPHS,
  'material-community',
  require('@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialCommunityIcons.ttf'),
);
