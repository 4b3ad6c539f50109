import * as SecureStore from 'expo-secure-store';

/**
 * Reads and writes the phone's encrypted storage, which keeps the sign-in. Names may hold letters, digits, ".", "-" and "_"
 * only.
 */
export const readSecure = (name: string): Promise<string | null> => SecureStore.getItemAsync(name);
export const writeSecure = (name: string, value: string): Promise<void> =>
  SecureStore.setItemAsync(name, value);
export const removeSecure = (name: string): Promise<void> => SecureStore.deleteItemAsync(name);

/**
 * Does nothing on a phone. In a browser it reloads the page when another tab changes an entry whose name has this ending, as a
 * sign-in or sign-out does.
 */
export const restartWhenChangedElsewhere = (_nameEnding: string): void => {};
