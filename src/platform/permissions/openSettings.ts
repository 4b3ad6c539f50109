import { Linking } from 'react-native';

/** Leads to where a permission that was refused for good can be given after all. */
export const openSettings = (): Promise<void> => Linking.openSettings();
