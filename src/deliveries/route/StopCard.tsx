/*
 * Shows one stop as a card: its pin, the cash due or collected, the customer, the address, and a
 * notice if it is overdue. The card works out from the stop and the current one whether to be
 * outlined, faded or given buttons. The buttons call the shared actions, which change the route
 * and so bring the card back with its new status. The overdue check compares dates as text, which
 * holds only while both are written year first with padded months and days.
 */
import { StyleSheet, Text, View } from 'react-native';
import { localToday } from '@/app/company/tenantClock';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { Badge, Card } from '@/ui/kit';
import { formatShortDate } from '@/ui/time/dates';
import { mapStyles } from '../maps/MapParts';
import { layout, TONES, texts } from '../styles';
import { CURRENT_COLOR, isOpen, type RouteStop, stopColor } from './routeStops';
import type { StopActions } from './useStopActions';

/** One of the two cards in a row of the list view. */
export function StopCard({
  stop,
  current,
  actions,
}: {
  stop: RouteStop;
  current?: RouteStop;
  actions: StopActions;
}) {
  // Without a current stop the id is compared with undefined, so no card is outlined.
  const isCurrent = stop.id === current?.id;
  const isDelivered = stop.status === 'delivered';
  // A stop that was started out of turn, from its details, can be completed here even without a network.
  const isUnderWay = stop.status === 'in_transit' && actions.isOwn(stop);
  // Colours the cash badge, which appears only where cash is required: the good tone with a tick
  // once collected, until then the due tone with the amount.
  const cash = stop.cod_collected ? TONES.good : TONES.due;
  return (
    <View style={styles.cell}>
      <Card style={[styles.card, isCurrent && styles.current, isDelivered && styles.faded]}>
        <View style={layout.apart}>
          <View style={[mapStyles.pin, { backgroundColor: stopColor(stop, current) }]}>
            <Text style={mapStyles.pinLabel}>{isDelivered ? '✓' : stop.route_sequence}</Text>
          </View>
          {stop.cod_required && (
            <Badge
              label={stop.cod_collected ? '✓' : formatCurrency(stop.cod_amount)}
              color={cash.color}
              backgroundColor={cash.background}
              style={styles.cash}
            />
          )}
        </View>
        <Text style={[texts.strong, isDelivered && styles.struck]}>{stop.customer_name}</Text>
        {stop.customer_address ? (
          <Text numberOfLines={1} style={[texts.small, isDelivered && styles.struck]}>
            {stop.customer_address}
          </Text>
        ) : null}
        {isOpen(stop) && stop.delivery_date && stop.delivery_date < localToday() ? (
          <Text
            style={[texts.small, texts.bad]}
          >{`Overdue · due ${formatShortDate(stop.delivery_date)}`}</Text>
        ) : null}
        {(isCurrent || isUnderWay) && <Buttons stop={stop} actions={actions} />}
      </Card>
    </View>
  );
}

/**
 * Navigate and Call are there for any stop that gets buttons, since the current one may be a
 * colleague's when a dispatcher looks at everybody's route. Start and Deliver need the user's own
 * stop and take turns: a stop that isn't under way offers Start, and Deliver once it is. All cards
 * share one busy flag, so while a start or a failure report runs, both are disabled everywhere.
 */
const Buttons = ({ stop, actions }: { stop: RouteStop; actions: StopActions }) => (
  <View style={styles.buttons}>
    <IconButton
      label="Navigate"
      icon="feather:navigation"
      {...TONES.info}
      onPress={() => actions.navigate(stop)}
    />
    <IconButton label="Call" icon="feather:phone" {...TONES.info} onPress={() => actions.call(stop)} />
    {actions.isOwn(stop) &&
      (stop.status === 'in_transit' ? (
        <IconButton
          label="Deliver"
          icon="feather:check"
          {...TONES.good}
          disabled={actions.busy}
          onPress={() => actions.deliver(stop)}
        />
      ) : (
        <IconButton
          label="Start"
          icon="feather:play"
          {...TONES.good}
          disabled={actions.busy}
          onPress={() => actions.start(stop.id)}
        />
      ))}
  </View>
);

/**
 * Each cell takes half the width with its padding inside, which puts two cards in a row. The
 * border is always 2 wide and merely transparent, so a card doesn't shift when it becomes the
 * current one.
 */
const styles = StyleSheet.create({
  cell: { width: '50%', padding: 5 },
  card: { flexGrow: 1, gap: 6, padding: 8, borderWidth: 2, borderColor: 'transparent' },
  current: { borderColor: CURRENT_COLOR },
  faded: { opacity: 0.7 },
  cash: { alignSelf: 'center', flexShrink: 1, paddingHorizontal: 6 },
  buttons: { flexDirection: 'row', justifyContent: 'space-between' },
  struck: { textDecorationLine: 'line-through' },
});
