/*
 * Sums up the day's punches in a card: the latest with the time since then, and below it a short
 * list of the most recent. It expects them newest first and doesn't sort them itself.
 */
import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { Dot } from '@/ui/cards/Dot';
import { Card } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import { workforceStyles } from '@/workforce/workforceStyles';
import { elapsedInWords, type PunchEntry } from '../shiftRules';
import { useTick } from '../useTick';

/**
 * Counts from the newest: of six punches the two oldest are left out. The latest is among those
 * listed.
 */
const SHOWN = 4;
/**
 * Only IN is green; a break's start and end are red, like OUT.
 */
const colorOf = ({ type }: PunchEntry) => (type === 'IN' ? '#10B981' : '#EF4444');
const timeOf = ({ time }: PunchEntry) => formatPattern(time, 'hh:mm a');

export function TodaysPunches({ punches }: { punches: PunchEntry[] }) {
  // Keeps the elapsed time current even when no new punch comes in.
  const now = useTick(10_000);
  const [latest] = punches;
  // A day without punches draws no card at all. The check has to stay below `useTick`, as hooks
  // must run on every render.
  if (!latest) return null;
  return (
    <Card style={[workforceStyles.stack, styles.card]}>
      <View style={workforceStyles.row}>
        <Feather name={latest.type === 'IN' ? 'log-in' : 'log-out'} size={16} color={colorOf(latest)} />
        <Text
          style={workforceStyles.hint}
        >{`Last: ${latest.type} at ${timeOf(latest)} · ${elapsedInWords(latest.time, now)}`}</Text>
      </View>
      <Text accessibilityRole="header" style={workforceStyles.small}>
        Today's Punches
      </Text>
      <View style={workforceStyles.wrap}>
        {punches.slice(0, SHOWN).map((punch) => (
          <View key={punch.id} style={[workforceStyles.row, workforceStyles.half, styles.punch]}>
            <Dot color={colorOf(punch)} />
            <Text style={workforceStyles.small}>{`${timeOf(punch)} ${punch.type}`}</Text>
          </View>
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({ card: { padding: 12 }, punch: { gap: 4 } });
