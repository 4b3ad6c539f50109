import { useState } from 'react';
import { choose } from '@/ui/asking/ChoiceSheet';

/** The settings screen keeps these by itself, and starts with these values whenever it is opened. */
const DEFAULTS = {
  darkMode: false,
  pushNotifications: true,
  emailNotifications: true,
  soundEnabled: true,
  vibrationEnabled: true,
  autoSync: true,
  syncOnWifiOnly: false,
  biometricLock: false,
  language: 'English',
  currency: 'AED',
  dateFormat: 'DD/MM/YYYY',
};

type Preferences = typeof DEFAULTS;
type Named<Type> = {
  [Id in keyof Preferences]: Preferences[Id] extends Type ? Id : never;
}[keyof Preferences];

export type ToggleId = Named<boolean>;

export function usePreferences() {
  const [preferences, setPreferences] = useState(DEFAULTS);
  return {
    /** A row that switches the preference. */
    toggle: (id: ToggleId) => ({
      checked: preferences[id],
      onPress: () => setPreferences((held) => ({ ...held, [id]: !held[id] })),
    }),
    /** A row that shows the chosen option and offers the others. */
    select: (id: Named<string>, title: string, options: readonly string[]) => ({
      label: title,
      subtitle: preferences[id],
      onPress: async () => {
        const chosen = await choose({
          title,
          message: 'Select an option',
          options: options.map((option) => ({ label: option, value: option })),
          selected: preferences[id],
        });
        if (chosen !== null) setPreferences((held) => ({ ...held, [id]: chosen }));
      },
    }),
  };
}
