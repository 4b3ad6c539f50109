/*
 * Puts together the attendance screen: a map in the background, cards that scroll over it and the
 * punch panel at the bottom. The day's data and the phone's position come from two hooks, and both
 * feed a third that sends the punch. What the hooks return is passed down to the pieces, while the
 * screen itself keeps only the measured heights of the cards and the panel. The map needs these to
 * know how much of it is covered.
 */
import { useState } from 'react';
import { ActivityIndicator, ScrollView, Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Button, Card } from '@/ui/kit';
import { Interrupted } from '@/ui/notices/Interrupted';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { formatPattern } from '@/ui/time/datePattern';
import { workforceStyles } from '../workforceStyles';
import { geofenceStatus } from './fence';
import { ClockCard } from './panel/ClockCard';
import { PunchMap } from './panel/PunchMap';
import { PunchPanel } from './panel/PunchPanel';
import { SelfieCamera } from './panel/SelfieCamera';
import { TodaysPunches } from './panel/TodaysPunches';
import { usePosition } from './usePosition';
import { usePunch } from './usePunch';
import { type PunchDay, usePunchDay } from './usePunchDay';

export function PunchScreen() {
  const leave = useLeaveScreen();
  const punchDay = usePunchDay();
  const whereabouts = usePosition();
  // `camera` is set only while a selfie is wanted, and its props go to the camera drawn over the
  // screen. The rest, with `locked` and `submitting`, goes to the panel.
  const { submitPunch, camera, ...sending } = usePunch(punchDay, whereabouts);
  const { worker, profile, fence, workDay } = punchDay;
  const { position } = whereabouts;
  // Stays empty until both the fence and a position are known, so the clock card shows no distance
  // before that and the map takes its radius from the site.
  const status = fence && position && geofenceStatus(fence, position);
  // Newest first is assumed here: the panel gets the first punch as the latest one.
  const punches = workDay.data?.punches ?? [];
  const site = worker?.work_location;
  // Both heights are rounded before they are stored, so that changes of a fraction of a point
  // don't draw the screen again.
  const [cardsHeight, setCardsHeight] = useState(0);
  const [panelHeight, setPanelHeight] = useState(0);

  // The map waits for the profile to finish loading because it fixes its region when first drawn;
  // drawn earlier, it would leave the work location out of view. The panel gets null for a day not
  // yet read, but undefined for a day that was read and has no punches.
  return (
    <View style={workforceStyles.fill}>
      <FloatingScreen
        title="Attendance"
        subtitle={formatPattern(punchDay.quarter, 'EEEE, MMM d')}
        onBack={leave}
      >
        {({ scrollProps, contentInset }) => (
          <>
            {position && profile.status !== 'loading' && (
              <PunchMap
                position={position}
                site={site}
                covered={{ top: cardsHeight, bottom: panelHeight }}
                radius={status?.radius ?? site?.geo_fence_radius_meters}
              />
            )}
            <ScrollView
              {...scrollProps}
              onContentSizeChange={(_, height) => setCardsHeight(Math.round(height))}
              contentContainerStyle={[workforceStyles.page, { paddingTop: contentInset.paddingTop + 14 }]}
            >
              <ClockCard workDay={workDay.data} status={status} />
              {!worker && <WorkerCard {...punchDay} />}
              {!!workDay.error && (
                <Interrupted
                  flush
                  error={workDay.error}
                  stale={!!workDay.data}
                  what="Today's punches"
                  onRetry={workDay.retry}
                />
              )}
              <TodaysPunches punches={punches} />
            </ScrollView>
            <View onLayout={({ nativeEvent }) => setPanelHeight(Math.round(nativeEvent.layout.height))}>
              <PunchPanel
                latest={workDay.data ? punches[0]?.type : null}
                whereabouts={whereabouts}
                onPunch={submitPunch}
                {...sending}
              />
            </View>
          </>
        )}
      </FloatingScreen>
      {camera && <SelfieCamera {...camera} />}
    </View>
  );
}

/**
 * Shown while there is no worker. Without an error the profile still counts as loading.
 */
function WorkerCard({ workerError, profile }: PunchDay) {
  if (!workerError)
    return (
      <Card style={workforceStyles.row}>
        <ActivityIndicator />
        <Text style={workforceStyles.hint}>Loading worker profile...</Text>
      </Card>
    );
  // Only a failed read offers a retry; any other error is titled as a profile that wasn't found.
  const failed = profile.status === 'failed';
  return (
    <Card style={workforceStyles.stack}>
      <Text accessibilityRole="header" style={[workforceStyles.title, workforceStyles.danger]}>
        {failed ? 'Could not load' : 'Profile Not Found'}
      </Text>
      <Text style={workforceStyles.hint}>{workerError}</Text>
      {failed && <Button title="Retry" variant="secondary" onPress={profile.retry} />}
    </Card>
  );
}
