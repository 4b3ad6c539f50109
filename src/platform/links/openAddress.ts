import { Linking } from 'react-native';

/** Opens an outside address, and fails when nothing took it. As `async` also for an empty one, for which React Native throws at once. */
export const openAddress = async (address: string): Promise<void> => Linking.openURL(address);
