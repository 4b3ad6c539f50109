/*
 * Shows the stop that the driver is at or heads for next, with its facts, its badges and the
 * buttons to act on it. It holds no state: the stop and the banner come from the parent, and each
 * press goes to `actions`. Two conditions, whether the stop is the user's own and whether it is
 * under way, decide which buttons appear and what the main one does.
 */
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Button } from '@/ui/kit';
import { BUTTON_SIZE } from '@/ui/screen/floatingButton';
import { counted } from '@/ui/words';
import { layout, TONES, texts } from '../styles';
import { CURRENT_COLOR, type RouteStop } from './routeStops';
import type { StopActions } from './useStopActions';

export function CurrentStopPanel({
  stop,
  banner,
  actions,
}: {
  stop: RouteStop;
  banner?: string;
  /**
   * While `busy` is set, the options are disabled and the main button shows as loading. Call and
   * Navigate don't depend on it.
   */
  actions: StopActions;
}) {
  // For a stop that isn't the user's own, Call and Navigate remain, but the options and the main
  // button are left out.
  const isOwn = actions.isOwn(stop);
  // Only 'in_transit' counts. A stop that is 'assigned' gets Start, which passes just its id, and
  // no options; once under way it gets Deliver, which passes the whole stop.
  const isUnderWay = stop.status === 'in_transit';
  // The cash badge shows the amount due until `cod_collected` is set, then only the word. Without
  // `cod_required` there is no badge.
  return (
    <>
      {banner ? <LookBadge look={{ ...TONES.info, icon: 'arrow-right', label: banner }} /> : null}
      <View style={styles.facts}>
        <View style={[layout.row, styles.head]}>
          <Badge
            label={`Stop ${stop.route_sequence}`}
            color="#FFFFFF"
            backgroundColor={CURRENT_COLOR}
            style={styles.badge}
          />
          {isOwn && isUnderWay && (
            <IconButton
              look="quiet"
              label="Stop options"
              icon="feather:more-horizontal"
              disabled={actions.busy}
              onPress={() => actions.report(stop)}
            />
          )}
        </View>
        <Text style={texts.heading}>{stop.customer_name}</Text>
        {stop.customer_address ? <IconFact icon="feather:map-pin">{stop.customer_address}</IconFact> : null}
        {stop.notes ? <IconFact icon="feather:message-square">{stop.notes}</IconFact> : null}
      </View>
      <View style={layout.wrap}>
        {stop.items.length > 0 && (
          <LookBadge look={{ ...TONES.plain, icon: 'package', label: counted(stop.items.length, 'item') }} />
        )}
        {stop.cod_required && (
          <LookBadge
            look={{ ...(stop.cod_collected ? TONES.good : TONES.due), icon: 'dollar-sign' }}
            label={stop.cod_collected ? 'Collected' : formatCurrency(stop.cod_amount)}
          />
        )}
      </View>
      <View style={layout.row}>
        <Button
          title="Call"
          variant="secondary"
          size="lg"
          style={styles.button}
          onPress={() => actions.call(stop)}
        />
        <Button
          title="Navigate"
          variant="secondary"
          size="lg"
          style={styles.button}
          onPress={() => actions.navigate(stop)}
        />
        {isOwn && (
          <Button
            title={isUnderWay ? 'Deliver' : 'Start'}
            size="lg"
            loading={actions.busy}
            style={styles.button}
            onPress={() => (isUnderWay ? actions.deliver(stop) : actions.start(stop.id))}
          />
        )}
      </View>
    </>
  );
}

/**
 * The buttons grow and shrink alike, so they fill the row whether there are two or three.
 */
const styles = StyleSheet.create({
  /** The assistant's button floats beside these. */
  facts: { gap: 6, marginRight: BUTTON_SIZE },
  head: { minHeight: 36 },
  badge: { alignSelf: 'center' },
  button: { flexGrow: 1, flexShrink: 1, paddingHorizontal: 8 },
});
