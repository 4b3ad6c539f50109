import * as SecureStore from 'expo-secure-store';

/** The phone's encrypted storage. Its names take letters, digits, ".", "-" and "_" only. */
export const readSecure = (name: string): Promise<string | null> => SecureStore.getItemAsync(name);
export const writeSecure = (name: string, value: string): Promise<void> =>
  SecureStore.setItemAsync(name, value);
export const removeSecure = (name: string): Promise<void> => SecureStore.deleteItemAsync(name);

/** Only a browser runs the app twice: what another tab changes under such a name begins this one anew. */
export const restartWhenChangedElsewhere = (_ending: string): void => {};
