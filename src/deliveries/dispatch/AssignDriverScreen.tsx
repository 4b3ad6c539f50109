import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { messageOf, whyFailed } from '@/app/backend/failures';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { DoneDialog } from '@/ui/asking/Dialog';
import { Avatar } from '@/ui/cards/Avatar';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { SearchField } from '@/ui/fields/SearchField';
import { TextField } from '@/ui/fields/TextField';
import { Badge, Button, Card } from '@/ui/kit';
import { Loading, Notice } from '@/ui/notices/Notice';
import { OutOfDate } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { BottomActionBar, HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useSingleRun } from '@/ui/useSingleRun';
import { counted } from '@/ui/words';
import { ChosenCard } from '../ChosenCard';
import { layout, TONES, texts } from '../styles';
import { type AssignableDriver, assignDriverToDeliveries, fetchAssignableDrivers } from './dispatch';

const NOTE_LIMIT = 150;
const NO_DRIVERS =
  'No active user in this company holds a driver, logistics, transport, dispatch or fleet role. Add one in Settings before assigning.';

/** Assigns one driver to the delivery notes that were chosen on `DeliveryAssignmentScreen`. */
export function AssignDriverScreen() {
  const { dnIds = [], drivers: seenDrivers, total = 0 } = useRouteParams('AssignDriver') ?? {};
  const { companyId } = useAuth();
  const leave = useLeaveScreen();
  const [search, setSearch] = useState('');
  const [driverId, setDriverId] = useState<string>();
  const [assignedTo, setAssignedTo] = useState<string>();
  const drivers = useRead({
    question: ['deliveries', 'drivers', companyId],
    read: () => fetchAssignableDrivers(companyId ?? ''),
    enabled: !!companyId,
  });

  const [submit, submitting] = useSingleRun(async () => {
    if (!driverId) return;
    try {
      await assignDriverToDeliveries(dnIds, driverId, seenDrivers);
      setAssignedTo(drivers.data?.find(({ id }) => id === driverId)?.name ?? 'the driver');
    } catch (error) {
      tellFailure(error, 'Assignment failed', messageOf(error, 'Nothing was assigned.'));
    }
  });

  function done() {
    setAssignedTo(undefined);
    leave();
  }

  const text = search.trim().toLowerCase();
  const shown = drivers.data?.filter(
    ({ name, phone }) => name.toLowerCase().includes(text) || phone?.includes(text),
  );
  const amount = total > 0 ? formatCurrency(total) : '';
  const notes = counted(dnIds.length, 'delivery note');
  const titled = counted(dnIds.length, 'Delivery Note');

  return (
    <FloatingScreen
      title="Assign Driver"
      subtitle={amount ? `${notes} · ${amount}` : notes}
      onBack={leave}
      actions={
        driverId ? <HeaderAction icon="close" label="Clear" onPress={() => setDriverId(undefined)} /> : null
      }
    >
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            contentContainerStyle={contentInset}
            keyboardShouldPersistTaps="handled"
          >
            <View style={layout.cards}>
              <Card>
                <Text style={texts.title}>{`${titled} Selected`}</Text>
                {amount ? <Text style={texts.body}>{`Total Amount: ${amount}`}</Text> : null}
              </Card>
              <SectionHeading title="Select Driver" />
              <SearchField
                accessibilityLabel="Search drivers"
                placeholder="Search driver by name or phone..."
                value={search}
                onChangeText={setSearch}
              />
              <OutOfDate read={drivers} flush />
            </View>
            {drivers.status === 'loading' && <Loading />}
            {drivers.status === 'failed' && (
              <Notice
                icon="feather:wifi-off"
                title="Could not load drivers"
                message={whyFailed(
                  drivers.error,
                  'This is a connection problem, not an empty roster. Pull back and retry.',
                )}
                actionLabel="Retry"
                onAction={drivers.retry}
              />
            )}
            {shown?.length === 0 && (
              <Notice
                icon="people-outline"
                title="No drivers to assign"
                message={drivers.data?.length ? 'No driver matches that search.' : NO_DRIVERS}
              />
            )}
            {shown?.map((driver) => (
              <DriverRow
                key={driver.id}
                driver={driver}
                chosen={driver.id === driverId}
                onPress={() => setDriverId(driver.id)}
              />
            ))}
            <DriverNote />
          </ScrollView>
          <BottomActionBar>
            <Button
              title={`Assign ${titled}`}
              size="lg"
              disabled={!driverId}
              loading={submitting}
              onPress={submit}
            />
          </BottomActionBar>
          {assignedTo ? (
            <DoneDialog title="Assigned Successfully" onClose={done}>
              <Text style={[texts.body, texts.centred]}>
                {`${notes} assigned to `}
                <Text style={texts.strong}>{assignedTo}</Text>
              </Text>
              <Button title="Done" onPress={done} />
            </DoneDialog>
          ) : null}
        </>
      )}
    </FloatingScreen>
  );
}

function DriverRow({
  driver: { name, phone, currentStops },
  ...choice
}: {
  driver: AssignableDriver;
  chosen: boolean;
  onPress: () => void;
}) {
  const tone = currentStops ? TONES.due : TONES.good;
  return (
    <ChosenCard kind="radio" {...choice}>
      <View style={layout.row}>
        <Avatar name={name} size={40} tone={TONES.info} />
        <View style={layout.fill}>
          <View style={layout.apart}>
            <Text style={texts.title}>{name}</Text>
            <Badge
              label={currentStops ? 'On Route' : 'Available'}
              color={tone.color}
              backgroundColor={tone.background}
            />
          </View>
          {phone ? <Text style={texts.small}>{phone}</Text> : null}
          <Text style={texts.small}>{counted(currentStops, 'active delivery', 'active deliveries')}</Text>
        </View>
      </View>
    </ChosenCard>
  );
}

function DriverNote() {
  const [note, setNote] = useState('');
  return (
    <View style={layout.cards}>
      <SectionHeading title="Note (Optional)" />
      <Card style={layout.stack}>
        <TextField
          multiline
          accessibilityLabel="Note"
          placeholder="Add a note for the driver..."
          value={note}
          onChangeText={(typed) => typed.length <= NOTE_LIMIT && setNote(typed)}
        />
        <Text style={texts.small}>{`${note.length}/${NOTE_LIMIT}`}</Text>
        <Text style={texts.small}>
          Not yet stored — delivery_notes has no driver-note column, so this is captured in the UI only and is
          deliberately not claimed as saved.
        </Text>
      </Card>
    </View>
  );
}
