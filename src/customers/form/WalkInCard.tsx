import { Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { DateField } from '@/platform/dateField/DateField';
import { Toggle } from '@/ui/fields/Toggle';
import { Card } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import { formStyles, OptionPicker } from './formParts';
import type { CustomerForm } from './useCustomerForm';

const VISIT_PURPOSES = [
  { value: 'enquiry', label: 'Enquiry' },
  { value: 'purchase', label: 'Purchase' },
  { value: 'return_exchange', label: 'Return' },
  { value: 'follow_up', label: 'Follow-up' },
  { value: 'browsing', label: 'Browsing' },
  { value: 'other', label: 'Other' },
];

/** Lets the employee log a visit together with the new customer, who is usually standing in the showroom. */
export const WalkInCard = ({
  visit,
  setVisit,
  logsVisit,
  setLogsVisit,
}: NonNullable<CustomerForm['walkIn']>) => (
  <Card style={{ gap: 12, padding: 14 }}>
    <View style={formStyles.row}>
      <View style={formStyles.fill}>
        <Text style={formStyles.strong}>Log as Walk-in Visit</Text>
        <Text style={formStyles.hint}>Auto-create a visitor log entry</Text>
      </View>
      <Toggle accessibilityLabel="Log as Walk-in Visit" value={logsVisit} onValueChange={setLogsVisit} />
    </View>
    {logsVisit && (
      <>
        <DateField
          label="Visit Date:"
          value={visit.visit_date}
          text={formatPattern(visit.visit_date, 'dd MMM yyyy')}
          max={deviceToday()}
          onChange={(visit_date) => setVisit({ ...visit, visit_date })}
        />
        <OptionPicker
          label="Purpose"
          value={visit.purpose}
          options={VISIT_PURPOSES}
          onSelect={(purpose) => setVisit({ ...visit, purpose })}
        />
      </>
    )}
  </Card>
);
