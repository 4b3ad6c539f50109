import { StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import { Panel } from '@/ui/cards/Panel';
import { theme } from '@/ui/theme';
import { dayOf } from '@/ui/time/dates';
import { common } from '../commonStyles';
import { dateText, timeAndDate } from '../sessions/wording';
import type { SessionJourneyEvent } from './journeyEvents';

const { semantic, text, brand, neutral } = theme.colors;

const LOOKS = {
  session_started: { color: semantic.success, icon: 'play-circle' },
  session_ended: { color: text.muted, icon: 'stop-circle' },
  quote_created: { color: semantic.info, icon: 'document-text' },
  order_created: { color: brand.primary, icon: 'cart' },
  invoice_created: { color: semantic.warning, icon: 'receipt' },
} as const;

export const Timeline = ({ events }: { events: SessionJourneyEvent[] }) => (
  <Panel style={common.card} caption="Customer Journey">
    <View>
      {events.map(({ id, type, title, description, timestamp }, index) => (
        <View key={id} style={styles.event}>
          <View style={styles.rail}>
            <IconTile
              round
              icon={LOOKS[type].icon}
              size={28}
              color={neutral.white}
              background={LOOKS[type].color}
            />
            {index < events.length - 1 && <View style={styles.line} />}
          </View>
          <View style={styles.texts}>
            <Text style={common.name}>{title}</Text>
            {description ? <Text style={common.detail}>{description}</Text> : null}
            <Text style={common.small}>
              {dayOf(timestamp) ? dateText(timestamp) : timeAndDate(timestamp)}
            </Text>
          </View>
        </View>
      ))}
    </View>
  </Panel>
);

const styles = StyleSheet.create({
  event: { flexDirection: 'row', gap: theme.spacing.sm },
  rail: { alignItems: 'center' },
  line: { flex: 1, width: 2, backgroundColor: neutral.border },
  texts: { flex: 1, gap: 2, paddingTop: 3, paddingBottom: theme.spacing.sm },
});
