import { ScrollView, StyleSheet, View } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { Button } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import type { CustomerRecord } from '../records';
import { readCustomer } from '../service/customers';
import { AddressSection } from './AddressSection';
import { BasicSection } from './BasicSection';
import { ClassificationSection } from './ClassificationSection';
import { BusinessSection, ContactSection, NotesSection } from './DetailSections';
import { TeamSection } from './TeamSection';
import { useCustomerForm } from './useCustomerForm';
import { WalkInCard } from './WalkInCard';

const NEW = { title: 'New Customer', subtitle: 'Fill in customer details' };
const EDIT = { title: 'Edit Customer', subtitle: 'Update customer details' };

/** Enters a new customer, or changes a known one. */
export function CustomerCreateScreen() {
  const customerId = useRouteParams('CustomerCreate')?.customerId;
  return customerId ? <EditCustomer key={customerId} customerId={customerId} /> : <Form />;
}

/** There is no form before the row has been read: saving an empty one would wipe the customer. */
function EditCustomer({ customerId }: { customerId: string }) {
  const { companyId } = useAuth();
  const leave = useLeaveScreen();
  const stored = useRead({
    question: ['customers', 'edit', companyId, customerId],
    read: () => readCustomer(customerId, companyId),
    enabled: !!companyId,
    fresh: true,
  });
  if (stored.data) return <Form stored={stored.data} />;
  return (
    <FloatingScreen {...EDIT} onBack={leave}>
      {() => (
        <ReadView read={stored} loading="Loading customer..." failedTitle="Failed to load customer details">
          {() => (
            <Notice icon="person-outline" title="Customer not found" actionLabel="Go Back" onAction={leave} />
          )}
        </ReadView>
      )}
    </FloatingScreen>
  );
}

function Form({ stored }: { stored?: CustomerRecord }) {
  const form = useCustomerForm(stored);
  return (
    <FloatingScreen {...(stored ? EDIT : NEW)} onBack={form.handleBack}>
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[
              styles.content,
              { ...contentInset, paddingTop: contentInset.paddingTop + 8 },
            ]}
          >
            <BasicSection form={form} />
            {form.walkIn && <WalkInCard {...form.walkIn} />}
            <ClassificationSection form={form} />
            <ContactSection form={form} />
            <AddressSection form={form} />
            <BusinessSection form={form} />
            <NotesSection form={form} />
            <TeamSection form={form} />
          </ScrollView>
          <BottomActionBar>
            <View style={styles.buttons}>
              <Button
                title="Cancel"
                variant="secondary"
                disabled={form.saving}
                onPress={form.cancel}
                style={styles.cancel}
              />
              <Button
                title={stored ? 'Update Customer' : 'Create Customer'}
                icon="feather:check"
                loading={form.saving}
                onPress={() => void form.handleSubmit()}
                style={styles.submit}
              />
            </View>
          </BottomActionBar>
        </>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, padding: 16 },
  buttons: { flexGrow: 1, flexDirection: 'row', gap: 8 },
  cancel: { paddingHorizontal: 10 },
  submit: { flex: 1, paddingHorizontal: 4 },
});
