/*
 * Draws a card with one row that opens and closes a body telling the employee which outcomes their
 * role owns and which actions it may take. Pressing the row flips `expanded`, which enables the
 * read through `useRead` and puts the body on the screen. The answer then goes to one of two
 * views: a short note when no role is configured, or the full listing. In that listing the grants
 * are split by whether they are allowed, and `allowedText` words the allowed ones.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { IconFact } from '@/ui/cards/IconFact';
import { useRead } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { fetchMyAuthority } from '../assistant/assistant';
import type { Authority, CapabilityGrant } from '../assistant/assistantRecords';
import { Row, RowIcon, Section } from './Section';

/**
 * Shared with ProfileScreen, whose pull-to-refresh asks for this key again. Both must use the same
 * key, or the pull would not reach the answer shown here.
 */
export const AUTHORITY_KEY = ['me', 'authority'];

/** What the role answers for and may do; read when the employee opens it. */
export function MyAuthoritySection() {
  const [expanded, setExpanded] = useState(false);
  const { data, status, error } = useRead({
    question: AUTHORITY_KEY,
    read: fetchMyAuthority,
    staleTime: 300_000,
    retries: 2,
    enabled: expanded,
  });
  // Loading, error and data are tested separately, so the error text and the listing stand
  // together if `useRead` hands back both.
  return (
    <Section title="My Authority">
      <Row
        icon={<RowIcon name="shield-checkmark-outline" />}
        label="What I own and may execute"
        end={
          <Ionicons
            name={expanded ? 'chevron-up' : 'chevron-down'}
            size={18}
            color={theme.colors.text.muted}
          />
        }
        onPress={() => setExpanded(!expanded)}
      />
      {expanded && (
        <View style={styles.body}>
          {status === 'loading' && <ActivityIndicator color={theme.colors.brand.primary} />}
          {!!error && <Text style={styles.text}>Could not load your authority — pull to retry later.</Text>}
          {data && (data.configured ? <Configured {...data} /> : <NotConfigured note={data.note} />)}
        </View>
      )}
    </Section>
  );
}

/**
 * An empty note falls back to the standard sentence too, because `||` is used rather than `??`.
 */
const NotConfigured = ({ note }: { note?: string }) => (
  <Text style={styles.text}>
    {note || 'No role assigned — your workspace configures itself the moment one is set.'}
  </Text>
);

function Configured({ profile, capabilities, policy }: Authority) {
  // A missing profile or capability block becomes an empty list, so its heading still appears with
  // a line of explanation below it.
  const responsibilities = profile?.responsibilities ?? [];
  const grants = capabilities?.capabilities ?? [];
  const allowed = grants.filter(({ resolution }) => resolution?.allowed);
  // The exact opposite of the filter above, so each grant lands in one list only. A grant without
  // a `resolution` counts as denied.
  const denied = grants.filter(({ resolution }) => !resolution?.allowed);
  return (
    <>
      {profile?.profile?.purpose ? <Text style={styles.purpose}>{profile.profile.purpose}</Text> : null}

      <Text style={styles.heading}>MY RESPONSIBILITIES</Text>
      {responsibilities.length === 0 && (
        <Text style={styles.text}>No outcomes declared for this role yet.</Text>
      )}
      {responsibilities.map(({ key, outcome_statement, name }) => (
        <IconFact key={key} icon="ribbon-outline" color={theme.colors.text.primary}>
          {outcome_statement || name}
        </IconFact>
      ))}

      <Text style={styles.heading}>MY CAPABILITIES</Text>
      {grants.length === 0 && (
        <Text style={styles.text}>{capabilities?.note || 'No capability resolution available.'}</Text>
      )}
      {allowed.map((grant) => (
        <IconFact
          key={grant.capability}
          icon="checkmark-circle"
          iconColor={theme.colors.semantic.success}
          color={theme.colors.text.primary}
        >
          {allowedText(grant)}
        </IconFact>
      ))}
      {denied.map(({ capability, label, resolution }) => (
        <IconFact key={capability} icon="close-circle-outline" color={theme.colors.text.muted}>
          {resolution?.denied_reason ? `${label} — ${resolution.denied_reason}` : label}
        </IconFact>
      ))}

      <Text style={styles.heading}>MY PRIORITY</Text>
      <Text style={styles.text}>
        {policy?.configured && policy.policy
          ? `Your work is ranked by your role's priority policy (v${policy.policy.version}).`
          : 'No priority policy — your work is shown in no particular order.'}
      </Text>
    </>
  );
}

/**
 * Builds the line for an allowed grant. Label "Approve leave", limit 5 and scope "Team" give
 * "Approve leave  · limit 5  · Team"; a part that is absent leaves no separator behind.
 */
function allowedText({ label, resolution }: CapabilityGrant): string {
  const { authority_limit = null, scope } = resolution ?? {};
  // Compared with null rather than tested for truth, so a limit of 0 is still shown. An undefined
  // limit has already become null through the default above.
  const limit = authority_limit === null ? '' : `  · limit ${authority_limit}`;
  return `${label}${limit}${scope?.label ? `  · ${scope.label}` : ''}`;
}

const styles = StyleSheet.create({
  body: { gap: theme.spacing.xs, padding: 14, backgroundColor: theme.colors.neutral.white },
  purpose: { fontSize: 15, lineHeight: 21, fontWeight: '500', color: theme.colors.text.primary },
  heading: {
    marginTop: theme.spacing.xs,
    fontSize: 12,
    fontWeight: '600',
    color: theme.colors.text.secondary,
  },
  text: { fontSize: theme.fontSize.sm, lineHeight: 20, color: theme.colors.text.primary },
});
