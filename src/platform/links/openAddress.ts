import { Linking } from 'react-native';

/** Opens an outside address, and fails when nothing took it. */
export const openAddress = async (address: string): Promise<void> => Linking.openURL(address);
