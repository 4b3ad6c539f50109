/*
 * Shows today's stops on a map with a panel below it, or as a list of cards, and opens the sheet
 * in which a delivery is completed. `useDriverRoute` supplies the stops and the read state, and
 * `useStopActions` turns presses into actions and opens the sheet through the setter it is given.
 * The panel shows the current stop, or the day's summary once there are stops but no current one.
 * The sheet, the toast and the actions' prompt lie outside the choice of view, so switching
 * between map and list doesn't close them.
 */
import { useState } from 'react';
import { FlatList, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Paper } from '@/ui/ink';
import { Card } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NotReady } from '@/ui/read/ReadView';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { DeliverySheet } from '../completion/DeliverySheet';
import { DaySummaryCard } from '../handover/DaySummaryCard';
import { cashByMethodOf } from '../handover/daysCash';
import { mapStyles } from '../maps/MapParts';
import type { PodAnswer } from '../proof/podQueue';
import { layout, TONES } from '../styles';
import { hasDriverRole } from '../vocabulary';
import { CurrentStopPanel } from './CurrentStopPanel';
import { RouteMap } from './RouteMap';
import { RouteStatus } from './RouteStatus';
import type { RouteStop } from './routeStops';
import { StopCard } from './StopCard';
import { useBriefText } from './useBriefText';
import { useDriverRoute } from './useDriverRoute';
import { useDriverPosition } from './usePositions';
import { useAdvanceBanner, useStopActions } from './useStopActions';

/**
 * Taken from the hook, so the helpers below follow whatever it returns.
 */
type Route = ReturnType<typeof useDriverRoute>;

/** The driver's day, on a map or as a list. */
export function DriverRouteScreen() {
  const leave = useLeaveScreen();
  const { bottom } = useSafeAreaInsets();
  // Kept only in this component, so a newly mounted screen starts with the map.
  const [onMap, setOnMap] = useState(true);
  // A copy, so that a reload of the route doesn't change the open sheet.
  const [sheetStop, setSheetStop] = useState<RouteStop>();
  const [toast, showToast] = useBriefText(3_500);
  // The hook is told which stop has its sheet open, so the sheet's state has to be declared before
  // this call.
  const route = useDriverRoute(sheetStop?.id);
  const { read, stops, current } = route;
  const position = useDriverPosition();
  // Nothing else in this component puts a stop into `sheetStop`, so the sheet opens only through
  // this setter.
  const actions = useStopActions(position, setSheetStop);
  // Goes to the panel alone, so the list view doesn't show it.
  const banner = useAdvanceBanner(current, position);

  // The sheet closes either way, but only a proof that still waits on the phone gets the toast. A
  // refusal doesn't arrive as such an answer, since `submitPOD` throws then. No reload is asked
  // for here, because `sendAndFile` has the deliveries read again once a proof is sent.
  function handleSheetComplete({ queued }: PodAnswer) {
    setSheetStop(undefined);
    if (queued) showToast('Saved offline — will sync automatically');
  }

  // Neither view is drawn before the read is ready, but the header's button already works, and its
  // choice applies afterwards. On the map, an empty day puts `NoStops` over the map and leaves the
  // panel out.
  return (
    <FloatingScreen
      title="Today's Route"
      subtitle={subtitleOf(route)}
      onBack={leave}
      actions={
        <HeaderAction
          icon={onMap ? 'list' : 'map'}
          label={onMap ? 'Show list view' : 'Show map view'}
          onPress={() => setOnMap(!onMap)}
        />
      }
    >
      {({ scrollProps, contentInset: { paddingTop, paddingBottom } }) => (
        <>
          {read.status !== 'ready' ? (
            <View style={[layout.fill, { paddingTop }]}>
              <RouteStatus route={route} />
              <NotReady read={read} loading="Loading your route..." failedTitle="Couldn't load your route" />
            </View>
          ) : onMap ? (
            <View style={[layout.fill, { paddingTop }]}>
              <RouteStatus route={route} />
              <RouteMap stops={stops} current={current} driver={position}>
                {!stops.length && <NoStops route={route} />}
              </RouteMap>
              {stops.length > 0 && (
                <ScrollView
                  style={styles.panel}
                  // A stop's buttons fit below the assistant's button; the day's amounts must end above it.
                  contentContainerStyle={[
                    mapStyles.panel,
                    { paddingBottom: current ? bottom + 16 : paddingBottom },
                  ]}
                >
                  <Paper>
                    {current ? (
                      <CurrentStopPanel stop={current} banner={banner} actions={actions} />
                    ) : (
                      <DayClose route={route} />
                    )}
                  </Paper>
                </ScrollView>
              )}
            </View>
          ) : (
            <FlatList
              {...scrollProps}
              data={stops}
              numColumns={2}
              keyExtractor={({ id }) => id}
              contentContainerStyle={{ paddingTop, paddingBottom }}
              columnWrapperStyle={styles.cards}
              ListHeaderComponent={<RouteStatus route={route} />}
              renderItem={({ item }) => <StopCard stop={item} current={current} actions={actions} />}
            />
          )}
          {toast ? (
            <View accessibilityRole="alert" style={[styles.toast, { top: paddingTop + 120 }]}>
              <LookBadge
                look={{ icon: 'cloud-off', label: toast, color: '#FFFFFF', background: TONES.plain.color }}
              />
            </View>
          ) : null}
          {actions.prompt}
          {sheetStop && (
            <DeliverySheet
              stop={sheetStop}
              onClose={() => {
                setSheetStop(undefined);
                // Where the sheet said that this delivery was cancelled, the next stop comes up.
                read.retry();
              }}
              onComplete={handleSheetComplete}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * The single space stands for a read that is neither loading nor ready; the body tells of the
 * failure then.
 */
function subtitleOf({ read, stops }: Route): string {
  if (read.status !== 'ready') return read.status === 'loading' ? 'Loading…' : ' ';
  if (!stops.length) return 'No stops today';
  // What was really collected goes before what was due, and `??` lets a recorded 0 stand. Three
  // stops of 50 each, one collected with 45 recorded, one collected without a recorded amount and
  // one not collected, give 45 + 50 + 0 = 95.
  const collected = roundedSumBy(stops, (stop) =>
    stop.cod_collected ? (stop.cod_collected_amount ?? stop.cod_amount) : 0,
  );
  return `${countIn(stops, 'delivered')} of ${stops.length} · ${formatCurrency(collected)} collected`;
}

/**
 * Matches one status exactly. Of five stops with three 'delivered', one 'partial' and one
 * 'failed', the subtitle says "3 of 5".
 */
const countIn = (stops: RouteStop[], status: RouteStop['status']) =>
  stops.filter((stop) => stop.status === status).length;

/**
 * The counts come from `working`, the cash from `stops`. The first cash figure is worked out from
 * all stops, the second without those whose cash a cashier has taken over: with 40 settled and 25
 * not, only the 25 can still count as held.
 */
function DayClose({ route: { stops, working, pendingSyncCount } }: { route: Route }) {
  const { user, companyId = '', currency } = useAuth();
  const driverId = user?.id ?? '';
  return (
    <DaySummaryCard
      deliveredCount={countIn(working, 'delivered')}
      failedCount={countIn(working, 'failed')}
      pendingSyncCount={pendingSyncCount}
      cashByMethod={cashByMethodOf(stops, driverId)}
      cashHeld={cashByMethodOf(
        stops.filter((stop) => !stop.cod_settled),
        driverId,
      )}
      currency={currency}
      companyId={companyId}
      driverId={driverId}
      driverName={user?.name || 'Driver'}
    />
  );
}

/**
 * The manager's case is tested first, so a manager who also has the driver role reads the
 * manager's text.
 */
function NoStops({ route: { read, isManager } }: { route: Route }) {
  const { user } = useAuth();
  const message = isManager
    ? 'No deliveries scheduled for today.\nCreate deliveries from the web app.'
    : hasDriverRole(user)
      ? 'No deliveries assigned to you today.\nContact your dispatcher for routes.'
      : 'This screen is for drivers and admins.\nContact your dispatcher for access.';
  return (
    <View style={mapStyles.cover}>
      <Card elevated style={styles.empty}>
        <Notice
          icon="feather:truck"
          title="No Deliveries Today"
          message={message}
          actionLabel="Refresh"
          onAction={read.retry}
        />
      </Card>
    </View>
  );
}

/**
 * A ScrollView grows by default, so without `flexGrow: 0` the panel would take height from the map
 * even with little in it. The toast spans the full width above the content, and `pointerEvents:
 * 'none'` lets touches through to what lies beneath.
 */
const styles = StyleSheet.create({
  panel: { flexGrow: 0, backgroundColor: mapStyles.panel.backgroundColor },
  cards: { paddingHorizontal: 11 },
  toast: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  empty: { padding: 0 },
});
