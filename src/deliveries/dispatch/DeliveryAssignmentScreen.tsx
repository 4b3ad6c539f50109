import { memo, useCallback, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { whyFailed } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { IconFact } from '@/ui/cards/IconFact';
import { SearchField } from '@/ui/fields/SearchField';
import { Paper } from '@/ui/ink';
import { Badge, Button, Card } from '@/ui/kit';
import { FilterChips } from '@/ui/list/FilterChips';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { useReturn } from '@/ui/read/useReturn';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { formatShortDate } from '@/ui/time/dates';
import { ChosenCard, toggled } from '../ChosenCard';
import { canAssign, displayStage } from '../statusRules';
import { layout, TONES, texts } from '../styles';
import { type AssignableDelivery, fetchAssignableDeliveries } from './dispatch';
import { type DispatchTab, notesShown, stillAssignable } from './dispatchTabs';

const TABS = [
  { key: 'all', label: 'All', figure: 'Total', color: '#0B1220' },
  { key: 'unassigned', label: 'Unassigned', figure: 'Unassigned', color: TONES.bad.color },
  { key: 'assigned', label: 'Assigned', figure: 'Assigned', color: TONES.info.color },
  { key: 'completed', label: 'Completed', figure: 'Completed', color: TONES.good.color },
] as const;

/** Where a dispatcher picks the notes that one driver is to get. */
export function DeliveryAssignmentScreen() {
  const { companyId } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const [tab, setTab] = useState<DispatchTab>('unassigned');
  const [search, setSearch] = useState('');
  const [ids, setIds] = useState<string[]>([]);
  const read = useRead({
    question: ['deliveries', 'dispatch', companyId],
    read: () => fetchAssignableDeliveries(companyId ?? ''),
    enabled: !!companyId,
  });
  useReturn(() => setIds([]), false);

  const notes = read.data;
  const shown = useMemo(() => notesShown(notes ?? [], tab, search), [notes, tab, search]);
  const tabs = useMemo(
    () => TABS.map((one) => ({ ...one, total: notes && notesShown(notes, one.key).length })),
    [notes],
  );
  const chosen = useMemo(() => stillAssignable(notes ?? [], ids), [notes, ids]);
  const toggle = useCallback((id: string) => setIds((all) => toggled(all, id)), []);
  const assign = () =>
    navigation.navigate('AssignDriver', {
      dnIds: chosen.map(({ id }) => id),
      drivers: chosen.map(({ driver_id }) => driver_id),
      total: roundedSumBy(chosen, ({ amount }) => amount),
    });

  return (
    <FloatingScreen
      title="Delivery Notes"
      subtitle={notes ? `${notes.length} total · ${tabs[1]?.total} unassigned` : ' '}
      onBack={leave}
    >
      {(frame) => (
        <>
          <ReadList
            frame={frame}
            read={read}
            data={shown}
            maxToRenderPerBatch={4}
            renderItem={({ item }) => (
              <NoteCard note={item} chosen={chosen.includes(item)} onToggle={toggle} />
            )}
            head={
              <>
                <View style={layout.cards}>
                  <SearchField
                    accessibilityLabel="Search delivery notes"
                    placeholder="Search by DN, customer, area..."
                    value={search}
                    onChangeText={setSearch}
                  />
                  <Card style={layout.between}>
                    {tabs.map(({ key, figure, color, total }) => (
                      <View key={key} style={layout.centred}>
                        <Text style={[texts.heading, { color }]}>{total ?? '–'}</Text>
                        <Text style={texts.small}>{figure}</Text>
                      </View>
                    ))}
                  </Card>
                </View>
                <FilterChips
                  chips={tabs.map(({ key, label, total }) => ({
                    key,
                    label,
                    count: key === 'all' ? undefined : total,
                  }))}
                  selected={tab}
                  withZeros
                  onSelect={setTab}
                />
              </>
            }
            empty={
              <Notice
                icon="cube-outline"
                title={notes?.length ? 'Nothing in this filter.' : 'No delivery notes yet.'}
              />
            }
            notReady={
              read.status === 'failed' && (
                <Notice
                  icon="feather:wifi-off"
                  title="Couldn't load delivery notes"
                  message={whyFailed(read.error, 'This is a connection problem, not an empty list.')}
                  actionLabel="Retry"
                  onAction={read.retry}
                />
              )
            }
          />
          {chosen.length > 0 && (
            <BottomActionBar>
              <Paper>
                <View style={layout.wrap}>
                  <Text style={[texts.title, layout.grow]}>{`${chosen.length} selected`}</Text>
                  <Button title="Clear" variant="ghost" size="sm" onPress={() => setIds([])} />
                  <Button title="Assign Driver" style={layout.grow} onPress={assign} />
                </View>
              </Paper>
            </BottomActionBar>
          )}
        </>
      )}
    </FloatingScreen>
  );
}

const NoteCard = memo(
  ({
    note,
    chosen,
    onToggle,
  }: {
    note: AssignableDelivery;
    chosen: boolean;
    onToggle: (id: string) => void;
  }) => {
    const isAssignable = canAssign(note.status);
    const tone = note.driver_id ? TONES.info : TONES.bad;
    const stage = isAssignable
      ? note.driver_name || (note.driver_id ? 'Assigned' : 'Unassigned')
      : displayStage(note.status);
    return (
      <ChosenCard
        kind="checkbox"
        chosen={chosen}
        onPress={isAssignable ? () => onToggle(note.id) : undefined}
      >
        <View style={layout.apart}>
          <Text style={texts.title}>{note.dn_number || '—'}</Text>
          {note.amount !== null && <Text style={texts.strong}>{formatCurrency(note.amount)}</Text>}
        </View>
        <Text style={texts.strong}>{note.customer_name || 'No customer'}</Text>
        {note.shipping_address ? <IconFact icon="feather:map-pin">{note.shipping_address}</IconFact> : null}
        <View style={layout.row}>
          <Badge label={stage} color={tone.color} backgroundColor={tone.background} />
          {note.delivery_date ? <Text style={texts.small}>{formatShortDate(note.delivery_date)}</Text> : null}
        </View>
      </ChosenCard>
    );
  },
);
