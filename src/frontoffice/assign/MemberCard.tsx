/*
 * Draws one team member as a card that can be tapped, with role, code, department and the day's
 * sessions. is_available alone decides the dots' colour, the fading and the colour of the add
 * icon; the session counts are only displayed.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { Avatar, SOFT_GREEN } from '@/ui/cards/Avatar';
import { Dot } from '@/ui/cards/Dot';
import { IconFact } from '@/ui/cards/IconFact';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { CodeTag } from '../CodeTag';
import { common } from '../commonStyles';
import type { SalesmanAvailability } from './team';

const { brand, text, neutral } = theme.colors;

/**
 * onPress is passed on for busy members too: the fading informs but doesn't block, and any limit
 * belongs in the caller's handler.
 */
export function MemberCard({ member, onPress }: { member: SalesmanAvailability; onPress: () => void }) {
  const free = member.is_available;
  // One value colours both the dot on the avatar and the one beside the active sessions, so the
  // two can't disagree.
  const dot = { backgroundColor: free ? '#10B981' : '#EF4444' };
  // The fading lies on the inner row and not on the Card, so the card's own ground stays solid.
  // The role and the department are left out when empty, and CodeTag does the same for the code.
  return (
    <Card onPress={onPress} style={common.card}>
      <View style={[styles.row, !free && styles.busy]}>
        <View>
          <Avatar name={member.name} letters={1} size={46} tone={SOFT_GREEN} />
          <View style={[styles.presence, dot]} />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={common.name}>
            {member.name}
            {member.has_app_access ? ' 📱' : ''}
          </Text>
          <View style={common.wrap}>
            {member.designation_name ? <Text style={common.detail}>{member.designation_name}</Text> : null}
            <CodeTag code={member.employee_code} />
          </View>
          {member.department_name ? <Text style={styles.department}>{member.department_name}</Text> : null}
          <View style={common.wrap}>
            <View style={common.row}>
              <Dot color={dot.backgroundColor} />
              <Text style={common.detail}>{member.active_sessions} active</Text>
            </View>
            <IconFact icon="stats-chart-outline">{member.today_sessions} today</IconFact>
          </View>
        </View>
        <Ionicons name="add-circle" size={30} color={free ? brand.primary : text.muted} />
      </View>
    </Card>
  );
}

/**
 * The presence dot is placed against the plain View around the avatar, one point outside its
 * corner. Its white border lies within the 14 points, which leaves 10 of colour. In texts, flex 1
 * bounds the width, so a long name is cut to one line and doesn't push the add icon out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  busy: { opacity: 0.6 },
  presence: {
    position: 'absolute',
    right: -1,
    bottom: -1,
    width: 14,
    height: 14,
    borderRadius: 7,
    borderWidth: 2,
    borderColor: neutral.white,
  },
  texts: { flex: 1, gap: 3 },
  department: { fontSize: theme.fontSize.xs, color: brand.primaryDark },
});
