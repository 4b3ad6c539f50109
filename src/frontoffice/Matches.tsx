/*
 * Renders a search as a failure with a retry, as nobody found, or as a list to pick from. The
 * states are tested in that order, so a failed search is never passed off as one without matches.
 */
import { Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import { Interrupted } from '@/ui/notices/Interrupted';
import type { Search } from '@/ui/read/useSearch';
import { theme } from '@/ui/theme';
import { common } from './commonStyles';

interface MatchesProps<Match> {
  search: Search<Match>;
  /** The line under a name. */
  describe: (match: Match) => string | null;
  onPick: (match: Match) => void;
  /** Shown when nobody was found. */
  none?: string | false;
  disabled?: boolean;
  /**
   * Left out, the list may grow as high as its rows.
   */
  maxHeight?: number;
}

/** The people whom a search has found. */
export function Matches<Match extends { id: string; name: string }>({
  search,
  describe,
  onPick,
  none,
  disabled,
  maxHeight,
}: MatchesProps<Match>) {
  if (search.error) return <Interrupted flush error={search.error} stale={false} onRetry={search.retry} />;
  // While a search is running, an empty result is not yet an answer, so the text in none waits
  // until it ends.
  if (!search.found.length)
    return none && !search.searching ? (
      <Text style={[styles.list, styles.row, common.detail]}>{none}</Text>
    ) : null;
  // With "handled", the first tap picks a match while the keyboard is open, where it would
  // otherwise only close the keyboard. nestedScrollEnabled lets the list scroll within a scrolling
  // screen on Android.
  return (
    <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={[styles.list, { maxHeight }]}>
      {search.found.map((match) => (
        <Pressable
          key={match.id}
          accessibilityRole="button"
          disabled={disabled}
          onPress={() => onPick(match)}
          style={({ pressed }) => [styles.row, (pressed || disabled) && common.pressed]}
        >
          <Text style={common.name}>{match.name}</Text>
          <Text style={common.detail}>{describe(match)}</Text>
        </Pressable>
      ))}
    </ScrollView>
  );
}

/**
 * A ScrollView grows by default; flexGrow 0 keeps a short list as low as its rows.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 0, borderRadius: theme.radius.md, backgroundColor: theme.colors.neutral.surface },
  row: {
    gap: 2,
    paddingHorizontal: theme.spacing.md,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.colors.neutral.border,
  },
});
