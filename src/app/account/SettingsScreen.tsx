import Feather from '@expo/vector-icons/Feather';
import type { ComponentProps } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { appVersion, buildNumber } from '@/platform/build';
import { showAlert } from '@/ui/alerts';
import { FloatingScreen } from '@/ui/FloatingScreen';
import { Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { useAppNavigation } from '../navigation';
import { clearQueryCache } from '../queryCache';
import { useAuth } from '../useAuth';
import { useLeaveScreen } from '../useLeaveScreen';
import { openHelp, openPrivacyPolicy, openTerms } from './outsideLinks';
import { Row, Section } from './Section';
import { usePreferences } from './usePreferences';
import { useSignOut } from './useSignOut';

const LANGUAGES = ['English', 'Arabic', 'Hindi', 'Urdu'];
const CURRENCIES = ['AED', 'USD', 'EUR', 'GBP', 'INR'];
const DATE_FORMATS = ['DD/MM/YYYY', 'MM/DD/YYYY', 'YYYY-MM-DD'];

const version = () => `${appVersion || 'Unknown'}${buildNumber ? ` (${buildNumber})` : ''}`;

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
          clearQueryCache();
          showAlert('Cache cleared', 'Cached data has been removed.');
        },
      },
    ],
  );
}

export function SettingsScreen() {
  const leave = useLeaveScreen();
  const { navigate } = useAppNavigation();
  const { toggle, select } = usePreferences();
  const { askToSignOut, signingOut } = useSignOut();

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

            <Section title="NOTIFICATIONS">
              <Row
                icon={<Icon name="bell" />}
                label="Push Notifications"
                subtitle="Receive push notifications"
                {...toggle('pushNotifications')}
              />
              <Row
                icon={<Icon name="mail" />}
                label="Email Notifications"
                subtitle="Receive email updates"
                {...toggle('emailNotifications')}
              />
              <Row
                icon={<Icon name="volume-2" />}
                label="Sound"
                subtitle="Play notification sounds"
                {...toggle('soundEnabled')}
              />
              <Row
                icon={<Icon name="smartphone" />}
                label="Vibration"
                subtitle="Vibrate on notifications"
                {...toggle('vibrationEnabled')}
              />
            </Section>

            <Section title="DATA & SYNC">
              <Row
                icon={<Icon name="refresh-cw" />}
                label="Auto Sync"
                subtitle="Automatically sync data"
                {...toggle('autoSync')}
              />
              <Row
                icon={<Icon name="wifi" />}
                label="Sync on WiFi Only"
                subtitle="Save mobile data"
                {...toggle('syncOnWifiOnly')}
              />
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
              icon={<Feather name="log-out" size={18} color={theme.colors.brand.primary} />}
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
  name: ComponentProps<typeof Feather>['name'];
  danger?: boolean;
}

const Icon = ({ name, danger }: IconProps) => (
  <Feather
    name={name}
    size={17}
    color={danger ? theme.colors.semantic.danger : theme.colors.brand.primaryDark}
  />
);

function UserCard({ onOpen }: { onOpen: () => void }) {
  const { user, tenant } = useAuth();
  return (
    <Card style={styles.user}>
      <View style={styles.avatar}>
        <Text style={styles.initial}>{(user?.name || 'U').charAt(0).toUpperCase()}</Text>
      </View>
      <View style={styles.userTexts}>
        <Text numberOfLines={1} style={styles.name}>
          {user?.name || 'User'}
        </Text>
        <Text numberOfLines={1} style={styles.detail}>
          {user?.email || 'No email'}
        </Text>
        <Text numberOfLines={1} style={styles.detail}>
          {tenant?.name || 'No company'}
        </Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Open profile"
        hitSlop={8}
        onPress={onOpen}
        style={({ pressed }) => [styles.edit, pressed && styles.pressed]}
      >
        <Feather name="edit-2" size={16} color={theme.colors.brand.primaryDark} />
      </Pressable>
    </Card>
  );
}

const styles = StyleSheet.create({
  content: { padding: theme.spacing.md, gap: theme.spacing.lg },
  user: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  avatar: {
    width: 52,
    height: 52,
    borderRadius: 26,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#0C4830',
  },
  initial: { fontSize: 21, fontWeight: '700', color: '#FFFFFF' },
  userTexts: { flex: 1, gap: 1 },
  name: { fontSize: 17, fontWeight: '600', color: theme.colors.text.primary },
  detail: { fontSize: 13, lineHeight: 18, color: theme.colors.text.secondary },
  edit: {
    width: 38,
    height: 38,
    borderRadius: 19,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.brand.primarySoft,
  },
  pressed: { opacity: 0.6 },
  footer: { alignItems: 'center', gap: 2, paddingVertical: theme.spacing.xs },
  product: { fontSize: 13, fontWeight: '600', color: theme.colors.text.secondary },
  rights: { fontSize: 12, color: theme.colors.text.muted },
});
