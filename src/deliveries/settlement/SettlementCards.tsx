import { Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Badge, Card } from '@/ui/kit';
import { formatRelativeTime, formatShortDate } from '@/ui/time/dates';
import { counted } from '@/ui/words';
import { layout, TONES, texts } from '../styles';
import type { CodSettlementEntry } from './settlementHistory';
import type { UnsettledDriverSummary } from './unsettledCash';

export const PendingSummary = ({ total, count }: { total: number; count: number }) => (
  <Card style={[layout.listCard, layout.centred]}>
    <Text style={texts.body}>Pending Settlement</Text>
    <Text style={texts.figure}>{formatCurrency(total)}</Text>
    <Text style={[texts.strong, texts.due]}>{counted(count, 'collection')}</Text>
  </Card>
);

export const DriverCard = ({ driver, onPress }: { driver: UnsettledDriverSummary; onPress: () => void }) => (
  <Card onPress={onPress} style={layout.listCard}>
    <View style={layout.between}>
      <View style={layout.fill}>
        <Text style={texts.title}>{driver.driver_name}</Text>
        {driver.driver_email ? <Text style={texts.small}>{driver.driver_email}</Text> : null}
      </View>
      <Badge
        label={`${driver.unsettled_count} pending`}
        color={TONES.due.color}
        backgroundColor={TONES.due.background}
      />
    </View>
    <View style={layout.row}>
      <View style={layout.fill}>
        <Text style={texts.small}>To Collect</Text>
        <Text style={[texts.heading, texts.due]}>{formatCurrency(driver.total_unsettled)}</Text>
      </View>
      {driver.last_collection_at ? (
        <View>
          <Text style={texts.small}>Last Collection</Text>
          <Text style={texts.strong}>{formatRelativeTime(driver.last_collection_at)}</Text>
        </View>
      ) : null}
    </View>
    <View style={layout.ruled}>
      <Text style={[texts.strong, texts.link, texts.centred]}>Settle Now</Text>
    </View>
  </Card>
);

export const SettlementCard = ({ entry }: { entry: CodSettlementEntry }) => (
  <Card style={layout.listCard}>
    <View style={layout.between}>
      <View style={layout.fill}>
        <Text style={texts.title}>{entry.driver_name}</Text>
        {entry.reference_number ? <Text style={texts.small}>{`Ref: ${entry.reference_number}`}</Text> : null}
      </View>
      <Text style={[texts.title, texts.good]}>{formatCurrency(entry.settled_amount)}</Text>
    </View>
    <Text
      style={texts.body}
    >{`${counted(entry.collections_count, 'collection')} · by ${entry.settled_by_name} · ${formatShortDate(entry.settled_at)}`}</Text>
    {entry.notes ? (
      <View style={layout.ruled}>
        <Text style={texts.body}>{entry.notes}</Text>
      </View>
    ) : null}
  </Card>
);
