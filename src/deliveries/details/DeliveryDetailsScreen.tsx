/*
 * Draws one delivery note and offers the step that its status allows. The route may bring a whole
 * row of the list or little more than an id. Such a row fills the header and the customer and cash
 * cards until the full note is read. The item list and the bottom buttons wait for that read,
 * since they go by the note's lines and status. The screen and its action bar share one
 * `useDeliveryDetails` result, so a mark, a start or a reported failure changes what both of them
 * draw.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { DetailCard } from '@/ui/cards/DetailCard';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { BottomActionBar, HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { deliveryLook } from '../deliveryLook';
import type { DeliveryListItem } from '../list/listItem';
import { firstPoint } from '../maps/distance';
import { callCustomer } from '../notes/contact';
import { RouteMapModal } from '../preview/RouteMapModal';
import { RefusedProofCard } from '../proof/RefusedProofCard';
import { isCompleted } from '../statusRules';
import { layout, TONES, texts } from '../styles';
import { CashCard, CustomerCard } from './DetailCards';
import type { DeliveryDetail } from './deliveryDetail';
import { ItemsCard } from './ItemsCard';
import { useDeliveryDetails } from './useDeliveryDetails';

export function DeliveryDetailsScreen() {
  const delivery = useRouteParams('DeliveryDetails')?.delivery;
  // The key ties the state to one note: if the parameter changes to another id, React mounts a new
  // `Details`, so an open map or a running mark count isn't carried over.
  return delivery?.id ? <Details key={delivery.id} given={delivery} /> : <NotFound />;
}

/**
 * Serves two cases: the route brought no id, or the read found no such note for the company.
 */
function NotFound() {
  const leave = useLeaveScreen();
  return (
    <NoticeScreen title="Delivery Details" onBack={leave}>
      <Notice icon="cube-outline" title="Delivery Not Found" actionLabel="Go Back" onAction={leave} />
    </NoticeScreen>
  );
}

/** Shows customer and address from the list's row until the note itself is read. */
function Details({ given }: { given: Partial<DeliveryListItem> & { id: string } }) {
  const leave = useLeaveScreen();
  const [mapShown, setMapShown] = useState(false);
  const details = useDeliveryDetails(given.id);
  const { read, isProofWaiting } = details;
  // `null` is the answer that there is no such note, while `undefined` only means no answer yet.
  // So this hides even a row that the list still had. It has to stay below the hooks, which React
  // needs in the same order on each render.
  if (read.data === null) return <NotFound />;
  // A row counts as usable once it has a delivery number; its other fields aren't checked. With
  // only an id, `note` stays undefined, so the title is "Delivery Details" and the customer card
  // waits for the read.
  const note = read.data ?? (given.delivery_number ? (given as DeliveryListItem) : undefined);

  // While a proof waits to be sent, both `onMark` and the action bar are withheld, so the driver
  // can't change quantities or status here after handing the proof in. A completed note loses
  // `onMark` as well. The failure prompt is drawn apart from the bar, so it doesn't depend on
  // which buttons are shown.
  return (
    <FloatingScreen
      title={note?.delivery_number ?? 'Delivery Details'}
      subtitle={note ? deliveryLook(note.status).label : ' '}
      onBack={leave}
      actions={
        note && (
          <HeaderAction
            icon="call-outline"
            label="Call customer"
            onPress={() => callCustomer(note.customer_phone)}
          />
        )
      }
    >
      {(frame) => (
        <>
          <RefreshScroll {...frame} onRefresh={read.refresh}>
            <View style={layout.cards}>
              <OutOfDate read={read} flush />
              {isProofWaiting && (
                <LookBadge
                  look={{ ...TONES.due, icon: 'cloud-off', label: 'Saved offline — will sync automatically' }}
                />
              )}
              {details.refused.map((proof) => (
                <RefusedProofCard key={proof.id} proof={proof} customer={note?.customer_name} />
              ))}
              {note && <CustomerCard note={note} onOpenMap={() => setMapShown(true)} />}
              {note?.cod_required && <CashCard note={note} />}
              {read.data ? (
                <ItemsCard
                  items={read.data.items}
                  onMark={
                    isCompleted(read.data.status) || isProofWaiting
                      ? undefined
                      : details.handleMarkItemDelivered
                  }
                />
              ) : (
                <NotReady
                  read={read}
                  loading="Loading delivery details..."
                  failedTitle="Couldn't load delivery"
                />
              )}
              {note?.notes ? (
                <DetailCard title="Notes">
                  <Text style={texts.body}>{note.notes}</Text>
                </DetailCard>
              ) : null}
            </View>
          </RefreshScroll>
          {read.data && !isProofWaiting && <ActionBar note={read.data} details={details} />}
          {details.failure.prompt}
          {note && (
            <RouteMapModal
              visible={mapShown}
              title="Route to Delivery"
              onClose={() => setMapShown(false)}
              destination={{
                name: note.customer_name || 'Destination',
                address: note.customer_address,
                phone: note.customer_phone,
                coordinates: firstPoint([note.customer_lat, note.customer_lng]),
              }}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * Takes the note as read, not the list's row, because the status decides what is offered. After a
 * start the hook sets `in_transit` on the read data, and the bar changes from "Start Delivery" to
 * the other two buttons without a new read.
 */
function ActionBar({
  note,
  details,
}: {
  note: DeliveryDetail;
  details: ReturnType<typeof useDeliveryDetails>;
}) {
  const navigation = useAppNavigation();
  const { report, reporting } = details.failure;
  if (note.status === 'ready' || note.status === 'assigned')
    return (
      <BottomActionBar>
        <Button
          title="Start Delivery"
          size="lg"
          loading={details.starting}
          onPress={details.handleStartDelivery}
        />
      </BottomActionBar>
    );
  // Other statuses, such as `pending` or `delivered`, get no bar. "Complete Delivery" is off while
  // a mark is being written, because the form starts from the note passed along here and would
  // miss that mark. It is off during a failure report too, so that one note isn't failed and
  // completed at once.
  if (note.status !== 'in_transit') return null;
  return (
    <BottomActionBar>
      <View style={layout.wrap}>
        <Button
          title="Report Failure"
          variant="danger"
          size="lg"
          loading={reporting}
          style={styles.half}
          onPress={() => report(note)}
        />
        <Button
          title="Complete Delivery"
          size="lg"
          disabled={reporting || details.isMarking}
          style={styles.half}
          onPress={() => navigation.navigate('DeliveryCompletion', { delivery: note })}
        />
      </View>
    </BottomActionBar>
  );
}

/**
 * Both buttons get equal shares of the spare width and may shrink, with narrow padding to leave
 * room for their titles.
 */
const styles = StyleSheet.create({ half: { flexGrow: 1, flexShrink: 1, paddingHorizontal: 8 } });
