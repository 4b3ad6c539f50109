import { ScrollView, StyleSheet } from 'react-native';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { Interrupted } from '@/ui/notices/Interrupted';
import { Notice } from '@/ui/notices/Notice';
import { ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { DeliveriesCard, DetailsCard, InteractionsCard } from './CareCards';
import { loadCustomer360 } from './customer360';
import { FigureTiles } from './FigureTiles';
import { OrdersCard, PaymentsCard, QuotesCard, ReturnsCard, RevenueCard } from './MoneyCards';
import { ActionRow, ProfileBand, standingOf } from './ProfileBand';
import { BucketCard, InterestsCard, SessionsCard, TopProductsCard } from './ShowroomCards';

/** Everything on record about one customer. */
export function CustomerDetailScreen() {
  const { customerId } = useRouteParams('CustomerDetail');
  const { companyId = '' } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const customer = useRead({
    question: ['customers', 'whole', companyId, customerId],
    read: () => loadCustomer360(companyId, customerId),
    enabled: !!companyId && !!customerId,
  });
  const profile = customer.data?.profile;

  return (
    <FloatingScreen
      title={profile?.name ?? 'Customer'}
      subtitle={profile && standingOf(profile)}
      onBack={leave}
      actions={
        profile && (
          <HeaderAction
            icon="pencil-outline"
            label="Edit customer"
            onPress={() => navigation.navigate('CustomerCreate', { customerId })}
          />
        )
      }
    >
      {({ scrollProps, contentInset }) => (
        <ScrollView {...scrollProps} contentContainerStyle={[styles.content, contentInset]}>
          <ReadView read={customer} failedTitle="Couldn't load customer">
            {(data) =>
              data ? (
                <>
                  <ProfileBand {...data} />
                  <ActionRow {...data} />
                  {!!data.failure && !customer.error && (
                    <Interrupted error={data.failure} stale={false} onRetry={customer.retry} />
                  )}
                  <FigureTiles {...data} />
                  <RevenueCard {...data} />
                  <OrdersCard {...data} />
                  <PaymentsCard {...data} />
                  <SessionsCard {...data} />
                  <InterestsCard {...data} />
                  <TopProductsCard {...data} />
                  <BucketCard {...data} />
                  <DeliveriesCard {...data} />
                  <QuotesCard {...data} />
                  <InteractionsCard {...data} />
                  <ReturnsCard {...data} />
                  <DetailsCard {...data} />
                </>
              ) : (
                <Notice
                  icon="person-outline"
                  title="Customer not found"
                  actionLabel="Go Back"
                  onAction={leave}
                />
              )
            }
          </ReadView>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, gap: 12 },
});
