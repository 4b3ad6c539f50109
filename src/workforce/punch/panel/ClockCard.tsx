/*
 * Shows the running time, with the shift and its badge above it and the distance to the work
 * location below. Each part appears only once its data is there, so the clock runs even before the
 * day or the position is known. The geofence result comes ready from the caller, and the card only
 * picks colours and wording from it.
 */
import { StyleSheet, Text, View } from 'react-native';
import { distanceText } from '@/platform/location/distance';
import { Dot } from '@/ui/cards/Dot';
import { LookBadge } from '@/ui/cards/LookBadge';
import { formatPattern } from '@/ui/time/datePattern';
import { Band } from '@/workforce/Band';
import { workforceStyles } from '@/workforce/workforceStyles';
import { type GeofenceStatus, HOLD_TITLE } from '../fence';
import type { WorkDay } from '../punchReads';
import { shiftBadge } from '../shiftRules';
import { useTick } from '../useTick';

export function ClockCard({
  workDay,
  status,
}: {
  /**
   * Undefined until the day has been read; the shift line is then left out.
   */
  workDay: WorkDay | undefined;
  status: GeofenceStatus | null;
}) {
  // Draws the card again each second, which also keeps the badge in step with the time.
  const now = useTick(1000);
  const shift = workDay?.shift;
  // Worked out from the shift and the day's punches at this moment, so it can change without a new
  // read.
  const badge = shift && shiftBadge(workDay.day, shift, workDay.punches, now);
  // The badge's own colour becomes its background, with white text on it. Shift times are cut to
  // five characters, so "09:00:00" reads "09:00". The distance is compared with null, so 0 metres
  // still shows.
  return (
    <Band style={styles.card}>
      {shift && badge && (
        <View style={[workforceStyles.wrap, styles.line]}>
          <Text
            style={[workforceStyles.small, workforceStyles.white]}
          >{`${shift.name} · ${shift.start_time.slice(0, 5)}–${shift.end_time.slice(0, 5)}`}</Text>
          <LookBadge look={{ ...badge, color: '#FFFFFF', background: badge.color }} />
        </View>
      )}
      <Text style={[workforceStyles.figure, workforceStyles.white, styles.clock]}>
        {formatPattern(now, 'hh:mm:ss a')}
      </Text>
      {status?.distance != null && (
        <View style={[workforceStyles.row, styles.distance]}>
          <Dot color={status.valid ? '#FFFFFF' : '#EF4444'} />
          <Text
            style={[workforceStyles.body, workforceStyles.white]}
          >{`${distanceText(status.distance)} · ${status.locationName || 'Office'}`}</Text>
          <Text style={[workforceStyles.small, { color: status.valid ? '#DCFCE7' : '#FECACA' }]}>
            {status.workMode.toUpperCase()}
          </Text>
        </View>
      )}
      {status?.serverHold && (
        <Text style={[workforceStyles.small, workforceStyles.white, styles.hold]}>{HOLD_TITLE}</Text>
      )}
    </Band>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', paddingVertical: 12 },
  line: { alignItems: 'center', justifyContent: 'center' },
  distance: { maxWidth: '100%' },
  clock: { fontSize: 34 },
  hold: { paddingHorizontal: 8, paddingVertical: 4, borderRadius: 8, backgroundColor: 'rgba(0,0,0,0.3)' },
});
