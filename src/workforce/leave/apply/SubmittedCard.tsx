import Feather from '@expo/vector-icons/Feather';
import { Modal, StyleSheet, Text, View } from 'react-native';
import { Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { counted } from '@/ui/words';
import { look } from '../../pieces/look';
import type { LeaveApplicationRecord, LeaveTypeRecord } from '../../records';

interface SubmittedCardProps {
  request: LeaveApplicationRecord;
  type: LeaveTypeRecord | undefined;
  onRequests: () => void;
  onClose: () => void;
}

export function SubmittedCard({
  request: { start_date, end_date, total_days },
  type,
  onRequests,
  onClose,
}: SubmittedCardProps) {
  const dates = [...new Set([start_date, end_date])].map((date) => formatPattern(date, 'MMM d, yyyy'));
  return (
    <Modal transparent statusBarTranslucent animationType="fade" onRequestClose={onClose}>
      <View style={styles.overlay}>
        <Card style={styles.card}>
          <Feather name="check-circle" size={48} color={theme.colors.brand.primary} />
          <Text accessibilityRole="header" style={look.figure}>
            Request Submitted
          </Text>
          <Text style={[look.hint, look.centred]}>Your leave request has been sent for approval.</Text>
          <View style={[look.row, styles.pill]}>
            <View style={[look.dot, { backgroundColor: type?.color || theme.colors.brand.primary }]} />
            <Text style={look.body}>{type?.name ?? 'Leave'}</Text>
          </View>
          <Text style={look.title}>{dates.join(' — ')}</Text>
          <Text style={look.hint}>{counted(total_days, 'working day')}</Text>
          <Button title="View My Requests" fullWidth onPress={onRequests} />
          <Button title="Apply Another Leave" variant="ghost" fullWidth onPress={onClose} />
        </Card>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  overlay: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: theme.colors.neutral.overlay,
  },
  card: { width: '100%', maxWidth: 420, alignItems: 'center', gap: 10, padding: 24 },
  pill: {
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: theme.colors.neutral.card,
  },
});
