/*
 * Lists the team members to whom the customer at the desk can be assigned. The members and the
 * filters come from team, the customer and the act of assigning from assigning, and nothing is
 * kept here. The customer box, the search and the banner form the list's header and scroll along
 * with the cards. A tap on a card and a tap on the banner's shortcut both end in
 * handleAssignToSalesman.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { IconFact } from '@/ui/cards/IconFact';
import { SearchField } from '@/ui/fields/SearchField';
import { onGround } from '@/ui/ink';
import { Interrupted } from '@/ui/notices/Interrupted';
import { Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { theme } from '@/ui/theme';
import { common } from '../commonStyles';
import type { TabProps } from '../desk/tabProps';
import { CustomerBox } from './CustomerBox';
import { MemberCard } from './MemberCard';
import { matchesMember } from './team';
import type { Assigning } from './useAssignment';
import type { Team } from './useTeam';

interface AssignTabProps extends TabProps {
  team: Team;
  assigning: Assigning;
  /**
   * Runs when the list is pulled down. The list's own spinner is fixed at off, so progress has to
   * show elsewhere.
   */
  onRefresh: () => void;
}

export function AssignTab({ frame, tabRow, team, assigning, onRefresh }: AssignTabProps) {
  // The two reads can fail apart. The failure of the departments is shown only while the members
  // have no error, which avoids two notices for one lost connection.
  const { departments, members, search } = team;
  // Only the text is matched here. Until the members are read, shown is empty as well, so the
  // list's empty state looks at members.data to tell a team not yet read from one without matches.
  // With 3 of 12 matching, the count reads 3/12.
  const shown = members.data?.filter((member) => matchesMember(member, search)) ?? [];
  // Speaks of filters only when a text or a department is set.
  const nobody =
    search || team.departmentId ? 'No team members match your filters' : 'No team members available';

  // The header is passed as an element, not as a component defined in here. A new component type
  // on each render would mount the search fields afresh and lose the keyboard in mid-word.
  return (
    <FlatList
      {...frame.scrollProps}
      contentContainerStyle={frame.contentInset}
      keyboardShouldPersistTaps="handled"
      refreshing={false}
      onRefresh={onRefresh}
      data={shown}
      renderItem={({ item }) => (
        <MemberCard member={item} onPress={() => assigning.handleAssignToSalesman(item)} />
      )}
      ListHeaderComponent={
        <View style={common.head}>
          {tabRow}
          {/* Shows who is free by now. Read any later, the cards would change places under the finger. */}
          <CustomerBox assigning={assigning} onSearch={members.retry} />
          <View style={common.row}>
            <SearchField
              accessibilityLabel="Search team member..."
              placeholder="Search team member..."
              value={search}
              onChangeText={team.setSearch}
              containerStyle={common.fill}
            />
            {members.data && <Text style={styles.count}>{`${shown.length}/${members.data.length}`}</Text>}
          </View>
          {assigning.customer && <AssignBanner assigning={assigning} team={team} />}
          <OutOfDate flush read={members} />
          {departments.status === 'failed' && !members.error && (
            <Interrupted flush error={departments.error} stale={false} onRetry={departments.retry} />
          )}
        </View>
      }
      ListEmptyComponent={
        members.data ? (
          <Notice icon="people-outline" title={nobody} />
        ) : (
          <NotReady read={members} failedTitle="Couldn't load the team" />
        )
      }
    />
  );
}

/** Offers the salesman of the last visit, or says what to do next. */
function AssignBanner({ assigning, team }: Pick<AssignTabProps, 'assigning' | 'team'>) {
  // Until the profile is read, or when reading it fails, both values are undefined and the plain
  // hint below is shown.
  const { previous_salesman_worker_id: workerId, previous_salesman_name: name } =
    assigning.profile.data ?? {};
  // Both are needed: the id finds the member, the name fills the sentence.
  if (!workerId || !name)
    return (
      <View style={styles.banner}>
        <IconFact icon="arrow-down" color={onGround.text}>
          Tap a team member below to assign
        </IconFact>
      </View>
    );
  // Assigning takes the member's whole row, not an id. It is looked up among all loaded members,
  // not among those shown, so a search text that hides the salesman doesn't disable the shortcut.
  const member = team.members.data?.find(({ worker_id }) => worker_id === workerId);
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => member && assigning.handleAssignToSalesman(member)}
      style={[common.row, styles.banner, styles.shortcut]}
    >
      <Ionicons name="star" size={16} color="#B45309" />
      <Text style={styles.shortcutText}>{`Handled last visit by ${name} — tap to assign`}</Text>
    </Pressable>
  );
}

/**
 * Both forms of the banner share the minimum height of 48, so the cards below hardly move when the
 * last salesman becomes known. shortcut comes after banner in the style list and replaces its
 * background.
 */
const styles = StyleSheet.create({
  count: { minWidth: 32, textAlign: 'center', fontSize: theme.fontSize.sm, color: onGround.hint },
  banner: {
    justifyContent: 'center',
    minHeight: 48,
    paddingHorizontal: theme.spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: onGround.veil,
  },
  shortcut: { backgroundColor: theme.colors.semantic.warningSoft },
  shortcutText: {
    flex: 1,
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: '#92400E',
  },
});
