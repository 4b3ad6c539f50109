/*
 * Shows a driver his stops of today and the cash to collect, with a button to the route. The read
 * runs for drivers only, and its result picks what is drawn, in this order: error, placeholder,
 * empty day, route. Apart from that, mounting the card starts the sending of waiting proofs, whose
 * outcome is not shown here.
 */
import Feather from '@expo/vector-icons/Feather';
import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { whyFailed } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { formatCurrency } from '@/ui/amounts/money';
import { IconFact } from '@/ui/cards/IconFact';
import { Button, Card } from '@/ui/kit';
import { SkeletonCard } from '@/ui/notices/skeletons';
import { useRead } from '@/ui/read/useRead';
import { counted } from '@/ui/words';
import { sendWaitingProofs } from '../proof/sendWaitingProofs';
import { fetchDriverTodayMission } from '../route/openStops';
import { layout, TONES, texts } from '../styles';
import { hasDriverRole } from '../vocabulary';

/**
 * A driver's day on the home tab, without margins of its own; nothing for anybody else. It also sends the proofs that wait on the phone,
 * whoever is signed in: their driver may be on leave by now.
 */
export function DeliveryMissionCard() {
  const { user, companyId } = useAuth();
  const navigation = useAppNavigation();
  const isDriver = hasDriverRole(user);
  // Company and user are part of the question, so another account doesn't get this one's answer.
  // The read stays off until the company is known; a driver sees the placeholder meanwhile.
  const mission = useRead({
    question: ['driver-today-mission', companyId, user?.id],
    read: () => fetchDriverTodayMission(user?.id ?? '', companyId ?? ''),
    enabled: isDriver && !!companyId,
    staleTime: 60_000,
    onAppReturn: true,
    retries: 2,
  });
  // Must stay above the return for other users: hooks have to run in the same order at each
  // rendering, and those users' phones send proofs too. `void` drops the promise, because an
  // effect may return nothing but a cleanup function.
  useEffect(() => void sendWaitingProofs(), []);

  if (!isDriver) return null;
  // Shows the error even when an older answer is cached, which may be yesterday's route.
  if (mission.error)
    return (
      <Card style={layout.stack}>
        <Text style={texts.title}>Couldn't load your route</Text>
        <Text style={texts.body}>
          {whyFailed(mission.error, 'This is a connection problem, not an empty day.')}
        </Text>
        <Button
          title="Retry"
          variant="secondary"
          size="sm"
          loading={mission.reading}
          icon={<Feather name="refresh-cw" size={14} color={TONES.good.color} />}
          onPress={mission.retry}
        />
      </Card>
    );
  if (!mission.data) return <SkeletonCard height={140} borderRadius={12} />;

  const { totalStops, firstStopCustomerName, codToCollect } = mission.data;
  // Reached only with an answer and no error, so zero here means a day without stops and not a
  // failed read.
  if (!totalStops)
    return (
      <Card>
        <IconFact icon="feather:check-circle">No deliveries assigned today</IconFact>
      </Card>
    );
  // The customer's name is left out when there is none, and the cash line when nothing is to be
  // collected. One stop for Noor reads "1 stop today · first: Noor".
  return (
    <Card elevated style={layout.stack}>
      <View style={layout.row}>
        <Feather name="map" size={24} color={TONES.good.color} />
        <View style={layout.fill}>
          <Text style={texts.title}>Today's Route</Text>
          <Text
            style={texts.body}
          >{`${counted(totalStops, 'stop')} today${firstStopCustomerName ? ` · first: ${firstStopCustomerName}` : ''}`}</Text>
        </View>
      </View>
      {codToCollect > 0 && (
        <Text style={[texts.strong, texts.due]}>{`${formatCurrency(codToCollect)} COD to collect`}</Text>
      )}
      <Button
        title="START MY ROUTE"
        icon="feather:arrow-right"
        onPress={() => navigation.navigate('DriverRoute')}
      />
    </Card>
  );
}
