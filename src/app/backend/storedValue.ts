import AsyncStorage from '@react-native-async-storage/async-storage';
import { listenerSet } from './listeners';
import { oneAtATime } from './oneAtATime';

interface StoredValue<State> {
  /** What is stored, once the changes asked for earlier are written. Throws when the storage can't be read. */
  read(): Promise<State>;
  /** Answers the state as it was written. Throws when it can't be read or written, and then nothing has changed. */
  change(update: (state: State) => State): Promise<State>;
  /** Calls back after every change that was written, until the answered function is called. */
  subscribe(listener: (state: State) => void): () => void;
}

/**
 * Work that waits on the phone, as one JSON value. Changes run one after another, each on a fresh read, so that none
 * overwrites another. Make one for each key. Pictures don't belong in it (Android cannot read back a value above 2 MB):
 * keep them with `keepFile`.
 *
 * `stateOf` gets the members of the stored object: none when the value is missing or no JSON.
 */
export function storedValue<State>(
  key: string,
  stateOf: (stored: Record<string, unknown>) => State,
): StoredValue<State> {
  const listeners = listenerSet<[State]>();
  const inTurn = oneAtATime();
  const load = async () => stateOf(membersOf(await AsyncStorage.getItem(key)));

  return {
    read: () => inTurn(load),
    change: (update) =>
      inTurn(async () => {
        const state = update(await load());
        await AsyncStorage.setItem(key, JSON.stringify(state));
        listeners.tell(state);
        return state;
      }),
    subscribe: listeners.subscribe,
  };
}

function membersOf(text: string | null): Record<string, unknown> {
  try {
    const value = JSON.parse(text ?? '');
    return value && typeof value === 'object' ? value : {};
  } catch {
    return {};
  }
}
