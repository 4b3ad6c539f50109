/*
 * Loads the data of one receipt and then runs it as a wizard of five steps. ReceiveGoodsScreen
 * takes its subject from the route and shows a notice as long as there is no data; after that
 * Steps takes over and keeps the state in useWizard. The wizard's step number picks a content and
 * footer pair, and both get the same wizard object, through which they share what was entered.
 */
import type { ReactNode } from 'react';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useStepBack } from '@/app/navigation/useStepBack';
import { useAuth } from '@/app/signin/useAuth';
import { Notice } from '@/ui/notices/Notice';
import { NotReady } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { NoCompany } from '../NoCompany';
import { Page } from '../Page';
import { loadReceiveFlow, type ReceiveFlowData } from './flowData';
import { StepTrack } from './StepTrack';
import { CompleteFooter, CompleteStep } from './steps/CompleteStep';
import { EvidenceFooter, EvidenceStep } from './steps/EvidenceStep';
import { ScanFooter, ScanStep } from './steps/ScanStep';
import { VerifyOrderFooter, VerifyOrderStep } from './steps/VerifyOrderStep';
import { VerifyFooter, VerifyStep } from './steps/VerifyStep';
import { useWizard } from './useWizard';

const TITLE = 'Receive Goods';

/**
 * Indexed by the wizard's step, so the order has to match the labels of RECEIVE_STEPS that
 * StepTrack draws.
 */
const STEPS = [
  [VerifyOrderStep, VerifyOrderFooter],
  [ScanStep, ScanFooter],
  [VerifyStep, VerifyFooter],
  [EvidenceStep, EvidenceFooter],
  [CompleteStep, CompleteFooter],
] as const;

const Shell = ({ children }: { children: ReactNode }) => (
  <Page title={TITLE} onBack={useLeaveScreen()}>
    {children}
  </Page>
);

/** Receives the goods of one order into stock, as one receipt. */
export function ReceiveGoodsScreen() {
  const params = useRouteParams('ReceiveGoods') ?? {};
  const { companyId = '', user } = useAuth();
  // The draft comes first, as in loadReceiveFlow, so a route with both ids is read under the
  // draft's id.
  const subject = params.grnId ?? params.poId;
  const flow = useRead({
    question: ['receiving', 'flow', subject, companyId],
    read: () => loadReceiveFlow(companyId, params),
    enabled: !!companyId && !!subject,
    fresh: true,
    retries: 2,
  });

  // Checked before anything else, so the steps stay mounted while there is data. The key mounts a
  // new wizard for another subject, which keeps the counts of one receipt out of the next.
  if (flow.data)
    return <Steps key={subject} companyId={companyId} userId={user?.id ?? null} data={flow.data} />;
  if (!companyId)
    return (
      <Shell>
        <NoCompany />
      </Shell>
    );
  return (
    <Shell>
      {subject ? (
        <NotReady read={flow} loading="Loading purchase order…" failedTitle="Could not load this receipt" />
      ) : (
        <Notice
          icon="cube-outline"
          title="Nothing to receive"
          message="Open this screen from a purchase order or a draft receipt."
        />
      )}
    </Shell>
  );
}

function Steps({
  companyId,
  userId,
  data,
}: {
  companyId: string;
  userId: string | null;
  data: ReceiveFlowData;
}) {
  const leave = useLeaveScreen();
  const wizard = useWizard(companyId, userId, data);
  const { step, stepBack, grn } = wizard;
  useStepBack(stepBack);
  const [Content, Footer] = STEPS[step] ?? STEPS[0];
  // Where the wizard offers no step back, the back button leaves the screen instead.
  return (
    <Page
      title={TITLE}
      subtitle={grn?.grn_number ?? data.poNumber ?? 'Purchase order'}
      onBack={stepBack ?? leave}
      scrollKey={step}
      footer={<Footer wizard={wizard} />}
    >
      <StepTrack step={step} />
      <Content wizard={wizard} />
    </Page>
  );
}
