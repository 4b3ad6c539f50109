import * as SecureStore from 'expo-secure-store';

/** The phone's encrypted storage. Its names take letters, digits, ".", "-" and "_" only. */
export const readSecure = (name: string): Promise<string | null> => SecureStore.getItemAsync(name);
export const writeSecure = (name: string, value: string): Promise<void> =>
  SecureStore.setItemAsync(name, value);
export const removeSecure = (name: string): Promise<void> => SecureStore.deleteItemAsync(name);

/** For browsers: another tab can sign in or out, and this one then starts again. */
export const restartWhenChangedElsewhere = (_ending: string): void => {};
