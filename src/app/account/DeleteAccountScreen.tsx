/*
 * Shows what deleting an account removes and what the employer keeps, and lets the user confirm it
 * by typing a given word. The screen only displays and forwards: `useAccountDeletion` holds the
 * typed text, decides whether it confirms, and carries the error and the progress. While the
 * removal runs, the field and the "Keep my account" button are disabled, and the delete button
 * shows that it is loading.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { mailLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { TextField } from '@/ui/fields/TextField';
import { onGround } from '@/ui/ink';
import { Button, Card } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { useLeaveScreen } from '../navigation/useLeaveScreen';
import { useAuth } from '../signin/useAuth';
import { LEGAL_URLS, PRIVACY_EMAIL } from './outsideLinks';
import { Row, RowIcon, Section } from './Section';
import { CONFIRMATION, useAccountDeletion } from './useAccountDeletion';

/**
 * Plain text that nothing ties to the deletion itself. Whoever changes what the deletion removes
 * must change these sentences too, or the user agrees to something else. Each text also serves as
 * its React key, so no two may be the same.
 */
const DELETED = [
  'Your sign-in. Your password and login are destroyed, so you cannot sign in on this or any other device.',
  'Your phone number and WhatsApp number.',
  'Your profile photo and your saved app preferences.',
  'Your assignment for new leads and work.',
];
/**
 * Shown as plain paragraphs rather than with the red dots of the list above, which mark what is
 * lost. These texts are keys as well and must differ from one another.
 */
const KEPT = [
  'Your name and email stay attached to the business records you created, such as invoices, payments, journal entries and approvals, along with the audit trail of those actions.',
  'Those records belong to the company, not to your login, and accounting records are never rewritten or deleted. Your employer is required to keep them.',
];

export function DeleteAccountScreen() {
  // Serves both the back button of the screen and "Keep my account", so the two ways out lead to
  // the same place.
  const leave = useLeaveScreen();
  const { user, tenant } = useAuth();
  // `confirmed` opens the delete button, and pressing it calls `askToDelete`; nothing on this
  // screen deletes directly. The label, the placeholder and the accessibility label take the word
  // from `CONFIRMATION`, so changing it there changes what the user is told to type.
  const { typed, type, confirmed, error, removing, askToDelete } = useAccountDeletion();

  // `keyboardShouldPersistTaps` lets a tap on the delete button count while the keyboard is still
  // open; otherwise the first tap would only close it. Missing details don't break the account
  // row: without a name it says "This account", without an email "No email on file", and without a
  // company the second line of the subtitle is left out.
  return (
    <FloatingScreen title="Delete Account" subtitle="Permanent and immediate" onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <ScrollView {...scrollProps} contentContainerStyle={contentInset} keyboardShouldPersistTaps="handled">
          <View style={styles.content}>
            <Section>
              <Row
                icon={<RowIcon name="person-outline" />}
                label={user?.name || 'This account'}
                subtitle={[user?.email || 'No email on file', tenant?.name].filter(Boolean).join('\n')}
              />
            </Section>
            <Banner
              alert
              tone="danger"
              icon="warning-outline"
              text="This cannot be undone. Only an administrator can give you access again, as a new account."
            />

            <Section title="WHAT IS DELETED">
              <View style={styles.texts}>
                {DELETED.map((text) => (
                  <Bullet key={text}>{text}</Bullet>
                ))}
              </View>
            </Section>
            <Section title="WHAT YOUR EMPLOYER KEEPS">
              <View style={styles.texts}>
                {KEPT.map((text) => (
                  <Text key={text} style={styles.text}>
                    {text}
                  </Text>
                ))}
              </View>
            </Section>

            <Card style={styles.form}>
              <TextField
                label={`Type ${CONFIRMATION} to confirm`}
                accessibilityLabel={`Type ${CONFIRMATION} to confirm account deletion`}
                placeholder={CONFIRMATION}
                value={typed}
                onChangeText={type}
                editable={!removing}
                autoCapitalize="characters"
                autoCorrect={false}
              />
              {error && <Banner alert tone="danger" icon="close-circle" text={error} />}
              <Button
                title="Delete my account"
                variant="danger"
                size="lg"
                icon="trash-outline"
                disabled={!confirmed}
                loading={removing}
                onPress={askToDelete}
              />
            </Card>
            <Button
              title="Keep my account"
              variant="secondary"
              size="lg"
              disabled={removing}
              onPress={leave}
            />

            <View style={styles.footer}>
              <Text style={styles.question}>Questions about your data?</Text>
              <Text
                accessibilityRole="link"
                style={styles.link}
                onPress={() => openLink(PRIVACY_EMAIL, mailLink(PRIVACY_EMAIL))}
              >
                {PRIVACY_EMAIL}
              </Text>
              <Text
                accessibilityRole="link"
                style={styles.link}
                onPress={() => openLink('How deletion works', LEGAL_URLS.dataDeletion)}
              >
                How deletion works
              </Text>
            </View>
          </View>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

/**
 * The dot is 5 high and starts 8 below the top, so its middle lies at 10.5, close to the middle of
 * the first text line, which is 20 high. When the text wraps, the dot stays beside that first
 * line.
 */
const Bullet = ({ children }: { children: string }) => (
  <View style={styles.bullet}>
    <View style={styles.dot} />
    <Text style={[styles.text, styles.bulletText]}>{children}</Text>
  </View>
);

/**
 * `bulletText` takes the width left beside the dot, so that long sentences wrap inside the row
 * instead of running out of it. A change to the line height of `text` calls for a new `marginTop`
 * on `dot`.
 */
const styles = StyleSheet.create({
  content: { padding: theme.spacing.md, gap: theme.spacing.lg },
  texts: { gap: 10, padding: 14, backgroundColor: theme.colors.neutral.white },
  text: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.secondary },
  bullet: { flexDirection: 'row', gap: 10 },
  bulletText: { flex: 1 },
  dot: { width: 5, height: 5, borderRadius: 3, marginTop: 8, backgroundColor: theme.colors.semantic.danger },
  form: { gap: theme.spacing.sm },
  footer: { alignItems: 'center', gap: 6 },
  question: { fontSize: 13, color: onGround.hint },
  link: { fontSize: theme.fontSize.sm, fontWeight: '600', color: onGround.accent },
});
