import Feather from '@expo/vector-icons/Feather';
import { ActivityIndicator, Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { DateField } from '@/platform/dateField/DateField';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { chosenState } from '@/ui/chosenState';
import { TextField } from '@/ui/fields/TextField';
import { Button, Card } from '@/ui/kit';
import { NotReady } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import type { LeaveTypeRecord } from '../../records';
import { workforceStyles } from '../../workforceStyles';
import { typeLook } from './leaveRules';
import type { LeaveFormState } from './useLeaveForm';

export function LeaveForm({ form, types }: { form: LeaveFormState; types: Read<LeaveTypeRecord[]> }) {
  const { start, end, change, submitting } = form;
  // Two dates side by side would lose their years on a narrow phone.
  const isWide = useWindowDimensions().width >= 380;
  return (
    <>
      <DetailCard title="Leave Type">
        {types.data ? (
          <View style={workforceStyles.wrap}>
            {!types.data.length && <Remark>No leave types configured</Remark>}
            {types.data.map((type) => (
              <TypeButton
                key={type.id}
                type={type}
                chosen={type.id === form.type?.id}
                onPress={() => change({ type })}
              />
            ))}
          </View>
        ) : (
          <NotReady read={types} failedTitle="Couldn't load leave types" />
        )}
      </DetailCard>
      <DetailCard title="Duration">
        <View style={isWide ? styles.dates : workforceStyles.stack}>
          <DateField
            label="Start Date"
            value={start}
            min={deviceToday()}
            containerStyle={isWide && workforceStyles.fill}
            onChange={(date) => change({ start: date })}
          />
          {isWide && (
            <Feather name="arrow-right" size={14} color={theme.colors.text.muted} style={styles.arrow} />
          )}
          <DateField
            label="End Date"
            value={end}
            min={start}
            containerStyle={isWide && workforceStyles.fill}
            onChange={(date) => change({ end: date })}
          />
        </View>
        <Text style={[workforceStyles.hint, workforceStyles.centred]}>{form.days} working days</Text>
      </DetailCard>
      <Card>
        <TextField
          label="Reason"
          placeholder="Enter reason for leave..."
          multiline
          numberOfLines={3}
          editable={!submitting}
          value={form.reason}
          onChangeText={(reason) => change({ reason })}
        />
      </Card>
      <Button
        title={submitting ? 'Submitting...' : 'Submit Request'}
        size="lg"
        icon={
          submitting ? (
            <ActivityIndicator color="#FFFFFF" />
          ) : (
            <Feather name="send" size={18} color="#FFFFFF" />
          )
        }
        disabled={!form.type || submitting}
        onPress={() => form.submit()}
      />
    </>
  );
}

function TypeButton({
  type,
  chosen,
  onPress,
}: {
  type: LeaveTypeRecord;
  chosen: boolean;
  onPress: () => void;
}) {
  const { label, icon, color } = typeLook(type);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      {...chosenState(chosen)}
      onPress={onPress}
      style={[workforceStyles.half, styles.type, chosen && { borderColor: color }]}
    >
      <Feather name={icon} size={20} color={color} />
      <Text style={[workforceStyles.body, workforceStyles.centred]}>{label}</Text>
      {chosen && <Feather name="check-circle" size={16} color={color} style={styles.check} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  type: {
    maxWidth: '50%',
    alignItems: 'center',
    gap: 2,
    padding: 8,
    borderRadius: 12,
    borderWidth: 2,
    borderColor: theme.colors.neutral.border,
  },
  check: { position: 'absolute', top: 6, right: 6 },
  dates: { flexDirection: 'row', gap: 2 },
  arrow: { marginTop: 40 },
});
