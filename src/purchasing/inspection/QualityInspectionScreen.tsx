/*
 * Switches between the inspection queue and one open receipt within a single screen. The open
 * receipt's id is the state that decides which is shown, and it starts from the route's `grnId` if
 * there is one. Stepping back depends on how the receipt was opened: from the queue it returns
 * there, from the route it leaves the screen.
 */
import { useState } from 'react';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useStepBack } from '@/app/navigation/useStepBack';
import { useAuth } from '@/app/signin/useAuth';
import { Notice } from '@/ui/notices/Notice';
import { Page } from '../Page';
import { InspectionQueue } from './InspectionQueue';
import { ReceiptInspection } from './ReceiptInspection';

/**
 * Lists the received goods that wait for inspection, and opens one receipt to inspect and approve it. Only an approved receipt
 * can be billed.
 */
export function QualityInspectionScreen() {
  const { grnId } = useRouteParams('QualityInspection') ?? {};
  const { companyId } = useAuth();
  const leave = useLeaveScreen();
  // The key matters because `grnId` is only the starting value of the state inside. A new one on
  // the route mounts `Inspection` afresh and opens that receipt.
  if (companyId) return <Inspection key={grnId} companyId={companyId} grnId={grnId} />;
  return (
    <Page title="Quality Inspection" onBack={leave}>
      <Notice
        icon="business-outline"
        title="No company context"
        message="QA is tenant-scoped. Sign in again to continue."
      />
    </Page>
  );
}

function Inspection({ companyId, grnId }: { companyId: string; grnId?: string }) {
  const leave = useLeaveScreen();
  const [openId, setOpenId] = useState(grnId);
  // Closes only the receipt that was open when this function was made. If an approval of A
  // finishes after B was opened, B stays on the screen.
  const close = () => setOpenId((id) => (id === openId ? undefined : id));
  // Null on the queue and on the route's own receipt. With `grnId` A and B open there is a step
  // back to the queue; with A open there is none, so the back button leaves.
  const stepBack = openId && openId !== grnId ? close : null;
  useStepBack(stepBack);
  if (!openId) return <InspectionQueue companyId={companyId} onOpen={setOpenId} />;
  // The key keeps one receipt's opened forms from carrying over to the next.
  return (
    <ReceiptInspection
      key={openId}
      companyId={companyId}
      receiptId={openId}
      onBack={stepBack ?? leave}
      onApproved={close}
    />
  );
}
