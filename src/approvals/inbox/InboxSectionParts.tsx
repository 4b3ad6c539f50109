import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { whyFailed } from '@/app/backend/failures';
import { TextLink } from '@/ui/buttons/TextLink';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { onGround } from '@/ui/ink';
import { Banner } from '@/ui/notices/Banner';
import { theme } from '@/ui/theme';
import type { InboxSection, InboxTab } from './inboxSections';

interface SectionHeadProps {
  section: InboxSection;
  /** Opens the section's own tab; missing while that tab is shown. */
  onViewAll?: (tab: InboxTab) => void;
}

export function SectionHead({ section, onViewAll }: SectionHeadProps) {
  const { title, filter, total, note, error, loading } = section;
  const isKnown = total > 0 || !(error || loading);
  return (
    <View style={styles.head}>
      <SectionHeading capitals title={title}>
        {onViewAll && filter && total > 0 ? (
          <TextLink title={`View all (${total})`} color={onGround.accent} onPress={() => onViewAll(filter)} />
        ) : (
          isKnown && <Text style={styles.total}>{total}</Text>
        )}
      </SectionHeading>
      {note && <Text style={styles.note}>{note}</Text>}
    </View>
  );
}

/** Below a section's rows: its error, a spinner, or the text for an empty section. */
export function SectionFoot({ section }: { section: InboxSection }) {
  const { error, data, loading, empty } = section;
  if (error)
    return (
      <View style={[styles.foot, styles.line]}>
        <Ionicons name="cloud-offline-outline" size={18} color={onGround.warning} />
        <Text style={styles.error}>{error}</Text>
      </View>
    );
  if (data.length > 0) return <View style={styles.end} />;
  return (
    <View style={styles.foot}>
      {loading ? <ActivityIndicator color={onGround.spinner} /> : <Text style={styles.empty}>{empty}</Text>}
    </View>
  );
}

export function StaleBanner({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  return (
    <Banner
      tone="warning"
      icon="cloud-offline-outline"
      text={whyFailed(
        error,
        "Couldn't refresh the feed — connection problem, not an empty inbox. Pull to refresh.",
      )}
      action={<TextLink title="Retry" color="#92400E" onPress={onRetry} />}
      style={styles.banner}
    />
  );
}

const { fontSize, spacing } = theme;
const styles = StyleSheet.create({
  head: { paddingHorizontal: spacing.md, paddingTop: spacing.xs, paddingBottom: spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  total: { fontSize: fontSize.sm, color: onGround.hint },
  note: { marginTop: 2, marginLeft: spacing.xxs, fontSize: 13, lineHeight: 18, color: onGround.hint },
  foot: { marginHorizontal: spacing.md, marginBottom: spacing.md, paddingVertical: spacing.xs },
  end: { height: spacing.sm },
  error: { flex: 1, fontSize: fontSize.sm, lineHeight: 19, color: onGround.hint },
  empty: { marginLeft: spacing.xxs, fontSize: fontSize.sm, lineHeight: 19, color: onGround.hint },
  banner: { marginHorizontal: spacing.md, marginBottom: spacing.xs },
});
