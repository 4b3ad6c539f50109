/*
 * Builds the settings page out of `Row` and `Section`, with the user card on top and the sign-out
 * button near the bottom. `usePreferences` holds the values and returns ready-made props, which
 * are spread into the rows so that pressing one updates the state and redraws the page. The
 * notification and sync rows come from tables, and the others are written out in place. Clearing
 * the cache and signing out start with a question instead of acting at once.
 */
import Feather from '@expo/vector-icons/Feather';
import type { ComponentProps } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { appVersion, buildNumber } from '@/platform/build';
import { showAlert } from '@/ui/asking/alerts';
import { onGround } from '@/ui/ink';
import { Button } from '@/ui/kit';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { reloadQueryCache } from '../backend/queryCache';
import { useAppNavigation } from '../navigation/navigation';
import { useLeaveScreen } from '../navigation/useLeaveScreen';
import { openHelp, openPrivacyPolicy, openTerms } from './outsideLinks';
import { Row, Section } from './Section';
import { UserCard } from './UserCard';
import { type ToggleId, usePreferences } from './usePreferences';
import { useSignOut } from './useSignOut';

/**
 * Derived from the icon component's own props, so a misspelt icon name in the tables below fails
 * type checking.
 */
type FeatherName = ComponentProps<typeof Feather>['name'];

/**
 * Choices offered by the selection sheet, used as label and as stored value alike. The starting
 * values in `usePreferences` (English, AED and DD/MM/YYYY) must stay in these lists, so that the
 * current selection matches an option.
 */
const LANGUAGES = ['English', 'Arabic', 'Hindi', 'Urdu'];
const CURRENCIES = ['AED', 'USD', 'EUR', 'GBP', 'INR'];
const DATE_FORMATS = ['DD/MM/YYYY', 'MM/DD/YYYY', 'YYYY-MM-DD'];

interface Preference {
  /**
   * Restricted to the preferences that hold a boolean, so a table row cannot be tied to a text
   * preference such as `language`.
   */
  id: ToggleId;
  icon: FeatherName;
  label: string;
  subtitle: string;
}

/**
 * The order here is the order on the screen. To add a switch, first give its id a boolean default
 * in `usePreferences`, since `ToggleId` is derived from those defaults.
 */
const NOTIFICATIONS: Preference[] = [
  {
    id: 'pushNotifications',
    icon: 'bell',
    label: 'Push Notifications',
    subtitle: 'Receive push notifications',
  },
  { id: 'emailNotifications', icon: 'mail', label: 'Email Notifications', subtitle: 'Receive email updates' },
  { id: 'soundEnabled', icon: 'volume-2', label: 'Sound', subtitle: 'Play notification sounds' },
  { id: 'vibrationEnabled', icon: 'smartphone', label: 'Vibration', subtitle: 'Vibrate on notifications' },
];
const SYNC: Preference[] = [
  { id: 'autoSync', icon: 'refresh-cw', label: 'Auto Sync', subtitle: 'Automatically sync data' },
  { id: 'syncOnWifiOnly', icon: 'wifi', label: 'Sync on WiFi Only', subtitle: 'Save mobile data' },
];

/**
 * Version "2.4.0" with build 57 reads "2.4.0 (57)". Without a build number the brackets disappear,
 * and an empty or missing version reads "Unknown".
 */
const version = () => `${appVersion || 'Unknown'}${buildNumber ? ` (${buildNumber})` : ''}`;

/**
 * Nothing is cleared until the employee presses Clear; Cancel has no handler. It uses no hooks,
 * which lets it stand outside the component.
 */
function askToClearCache() {
  showAlert(
    'Clear Cache',
    'Cached data will be removed and re-downloaded from the server as each screen loads. Your sign-in is not affected.',
    [
      { text: 'Cancel', style: 'cancel' },
      {
        text: 'Clear',
        style: 'destructive',
        onPress: () => {
          void reloadQueryCache();
          showAlert('Cache cleared', 'Cached data has been removed.');
        },
      },
    ],
  );
}

export function SettingsScreen() {
  const leave = useLeaveScreen();
  const { navigate } = useAppNavigation();
  // `toggle` gives `checked` and `onPress`, and a defined `checked` is what turns a `Row` into a
  // switch. `select` gives the label, the current value as subtitle, and an `onPress` that opens
  // the sheet.
  const { toggle, select } = usePreferences();
  const { askToSignOut, signingOut } = useSignOut();
  // Turns a table entry into a switch row. `texts` gathers what remains after `id` and `icon`,
  // namely the label and subtitle, so any field added to `Preference` would also be passed on to
  // `Row`.
  const preference = ({ id, icon, ...texts }: Preference) => (
    <Row key={id} icon={<Icon name={icon} />} {...texts} {...toggle(id)} />
  );

  // The inset serves directly as the container's padding, as no header inside the scroll content
  // needs the top part separately. In the biometric row `disabled` stops presses, so its switch
  // stays at the default of false. The Clear Cache and Delete Account rows pass `end={null}` to go
  // without the chevron that a pressable row otherwise gets.
  return (
    <FloatingScreen title="Settings" subtitle="Manage your preferences" onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <ScrollView
          {...scrollProps}
          contentContainerStyle={contentInset}
          showsVerticalScrollIndicator={false}
        >
          <View style={styles.content}>
            <UserCard onOpen={() => navigate('Profile')} />

            <Section title="APPEARANCE">
              <Row
                icon={<Icon name="moon" />}
                label="Dark Mode"
                subtitle="Use dark theme"
                {...toggle('darkMode')}
              />
              <Row icon={<Icon name="globe" />} {...select('language', 'Language', LANGUAGES)} />
            </Section>

            <Section title="NOTIFICATIONS">{NOTIFICATIONS.map(preference)}</Section>

            <Section title="DATA & SYNC">
              {SYNC.map(preference)}
              <Row
                icon={<Icon name="trash-2" danger />}
                label="Clear Cache"
                subtitle="Reload data from the server"
                end={null}
                onPress={askToClearCache}
              />
            </Section>

            <Section title="SECURITY">
              {/* Nothing locks the app yet, so the switch never says that something does. */}
              <Row
                icon={<Icon name="lock" />}
                label="Biometric Lock"
                subtitle="Use fingerprint or face ID"
                {...toggle('biometricLock')}
                disabled
              />
            </Section>

            <Section title="REGIONAL">
              <Row icon={<Icon name="dollar-sign" />} {...select('currency', 'Currency', CURRENCIES)} />
              <Row icon={<Icon name="calendar" />} {...select('dateFormat', 'Date Format', DATE_FORMATS)} />
            </Section>

            <Section title="ABOUT">
              <Row icon={<Icon name="info" />} label="App Version" subtitle={version()} />
              <Row icon={<Icon name="file-text" />} label="Terms of Service" onPress={openTerms} />
              <Row icon={<Icon name="shield" />} label="Privacy Policy" onPress={openPrivacyPolicy} />
              <Row icon={<Icon name="help-circle" />} label="Help & Support" onPress={openHelp} />
            </Section>

            <Section title="ACCOUNT">
              <Row
                icon={<Icon name="user-x" danger />}
                label="Delete Account"
                subtitle="Permanently remove your sign-in"
                end={null}
                onPress={() => navigate('DeleteAccount')}
              />
            </Section>

            <Button
              title="Sign Out"
              variant="secondary"
              size="lg"
              loading={signingOut}
              icon="feather:log-out"
              onPress={askToSignOut}
            />
            <View style={styles.footer}>
              <Text style={styles.product}>VORKA Mobile</Text>
              <Text style={styles.rights}>© Palmeth Technologies. All rights reserved.</Text>
            </View>
          </View>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

interface IconProps {
  name: FeatherName;
  danger?: boolean;
}

/**
 * `danger` colours only the icon. The rows here do not pass `danger` to `Row` itself, so their
 * labels and icon tiles keep the normal colours.
 */
const Icon = ({ name, danger }: IconProps) => (
  <Feather
    name={name}
    size={17}
    color={danger ? theme.colors.semantic.danger : theme.colors.brand.primaryDark}
  />
);

/**
 * The footer texts take their colours from `onGround` because they stand directly on the screen's
 * ground and not on a card.
 */
const styles = StyleSheet.create({
  content: { padding: theme.spacing.md, gap: theme.spacing.lg },
  footer: { alignItems: 'center', gap: 2, paddingVertical: theme.spacing.xs },
  product: { fontSize: 13, fontWeight: '600', color: onGround.text },
  rights: { fontSize: 12, color: onGround.hint },
});
