import { StatusBar } from 'expo-status-bar';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { tryLink } from '@/platform/links/openLink';
import { TextLink } from '@/ui/buttons/TextLink';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { VorkaMark } from '@/ui/VorkaMark';
import type { BlockedBuild } from './policy';

const DEFAULT_MESSAGE =
  'This version of VORKA is no longer supported. Install the update to keep working. Your data and sign-in stay on this phone.';
const ANDROID_STEPS = [
  'Tap Download update',
  'Open the downloaded file',
  'If Android asks, allow installs from this source, then Update',
];

interface Props {
  gate: BlockedBuild;
  rechecking: boolean;
  recheck: () => void;
}

/** Takes the place of the app while its build is too old. */
export function UpdateRequiredScreen({ gate, rechecking, recheck }: Props) {
  const { platform, installedBuild, requiredBuild, message, downloadUrl } = gate;
  const android = platform === 'android';
  const [failed, setFailed] = useState(false);
  const download = async () => {
    setFailed(false);
    setFailed(!(await tryLink(downloadUrl)));
  };

  return (
    <ScrollView style={styles.screen} contentContainerStyle={styles.content}>
      <StatusBar style="dark" />
      <VorkaMark height={48} />
      <Text style={styles.title} accessibilityRole="header">
        Update required
      </Text>
      <Text style={styles.message}>{message ?? DEFAULT_MESSAGE}</Text>
      {android && (
        <View style={styles.steps}>
          {ANDROID_STEPS.map((step, index) => (
            <Text key={step} style={styles.step}>{`${index + 1}. ${step}`}</Text>
          ))}
        </View>
      )}
      <Button
        size="lg"
        title={android ? 'Download update' : 'Open App Store'}
        style={styles.button}
        onPress={download}
      />
      {failed && (
        <Text style={styles.failure} selectable>
          {`Could not open the link. Open this address in a browser:\n${downloadUrl}`}
        </Text>
      )}
      <TextLink
        title={rechecking ? 'Checking…' : 'Check again'}
        color={colors.text.secondary}
        disabled={rechecking}
        style={styles.again}
        onPress={recheck}
      />
      <Text style={styles.footer}>{`Installed build ${installedBuild} · Required ${requiredBuild}`}</Text>
    </ScrollView>
  );
}

const { colors, typography, spacing } = theme;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.neutral.white },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xxl },
  title: { ...typography.heading.large, color: colors.text.primary, marginTop: spacing.xl },
  message: {
    ...typography.body.medium,
    color: colors.text.secondary,
    textAlign: 'center',
    maxWidth: 340,
    marginTop: spacing.sm,
  },
  steps: { marginTop: spacing.xl, gap: spacing.sm, maxWidth: 340 },
  step: { ...typography.body.small, color: colors.text.secondary, textAlign: 'center' },
  button: { alignSelf: 'stretch', marginTop: spacing.xxl },
  failure: {
    ...typography.body.small,
    color: colors.semantic.danger,
    textAlign: 'center',
    marginTop: spacing.md,
  },
  again: { marginTop: spacing.xl },
  footer: { ...typography.label.small, color: colors.text.muted, marginTop: spacing.xl },
});
