import Feather from '@expo/vector-icons/Feather';
import { View } from 'react-native';
import { roleHolders } from '@/app/access/people';
import { canApproveInScreen } from '@/app/access/permissions';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { useAppSelector } from '@/app/store';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Button } from '@/ui/kit';
import { Interrupted } from '@/ui/notices/Interrupted';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { barButtons } from '../barButtons';
import { APPROVER_ROLES } from '../bills/approvalNotices';
import { isApprover } from '../bills/approvers';
import { AlreadyDecided, type BillDecision, updateVendorBillStatus } from '../bills/billDecisions';
import { withRefusals } from '../bills/billJournal';
import type { VendorBillDetail } from '../bills/billReads';
import { balanceOf } from '../list/billList';

interface ActionProps {
  bill: VendorBillDetail;
  onClose: () => void;
  onRefresh: () => void;
}

const icon = (name: 'x' | 'check' | 'credit-card') => <Feather name={name} size={18} color="#FFFFFF" />;

/**
 * The buttons "Reject" and "Approve" of a bill that waits for approval. Shown to roles with that permission and to the
 * company's approvers.
 */
export function Decision({ bill, onClose, onRefresh }: ActionProps) {
  const { user } = useAuth();
  const isPermitted = useAppSelector((state) =>
    canApproveInScreen('vendorbills', state.navigationConfig.screenPermissions),
  );
  const approvers = useRead({
    question: ['bill approvers', bill.company_id],
    // Also those who have left, or everybody might approve once the last one has.
    read: () => roleHolders(bill.company_id, APPROVER_ROLES),
    enabled: !isPermitted,
    fresh: true,
  });

  const [decide, busy] = useSingleRun(async (action: BillDecision) => {
    const approves = action === 'approved';
    const isSure = approves
      ? confirm('Approve Bill', `Approve ${bill.bill_number} for payment?`, 'Approve')
      : confirm('Reject', 'Reject this bill?', 'Reject', 'destructive');
    if (!(await isSure)) return;
    try {
      const refused = await updateVendorBillStatus(bill.id, approves ? 'unpaid' : 'cancelled', action);
      if (approves) showAlert('Success', withRefusals('Bill approved for payment', refused));
    } catch (error) {
      if (!(error instanceof AlreadyDecided)) return tellFailure(error, 'Error');
      showAlert('Already Decided', error.message);
    }
    onRefresh();
    onClose();
  });

  if (!isPermitted && approvers.status === 'failed')
    return <Interrupted flush stale={false} error={approvers.error} onRetry={approvers.retry} />;
  if (!isPermitted && !(approvers.data && isApprover(user?.id, approvers.data))) return null;
  return (
    <View style={cardStyles.row}>
      <Button
        title="Reject"
        variant="danger"
        icon={icon('x')}
        disabled={busy}
        onPress={() => decide('rejected')}
        style={barButtons.side}
      />
      <Button
        title="Approve"
        icon={icon('check')}
        disabled={busy}
        onPress={() => decide('approved')}
        style={barButtons.main}
      />
    </View>
  );
}

/** Opens the payment form for the bill. */
export function Payment({ bill, onClose }: ActionProps) {
  const navigation = useAppNavigation();
  const pay = () => {
    onClose();
    navigation.navigate('RecordPayment', {
      vendorBillId: bill.id,
      supplierId: bill.supplier_id,
      amount: balanceOf(bill),
      billNumber: bill.bill_number,
    });
  };
  return <Button title="Record Payment" icon={icon('credit-card')} onPress={pay} />;
}
