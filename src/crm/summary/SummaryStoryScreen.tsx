import { StackActions } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useAccess } from '@/app/access/access';
import { whyFailed } from '@/app/backend/failures';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { ClaimAuditSheet } from '@/copilot/claims/ClaimAuditSheet';
import { LookBadge } from '@/ui/cards/LookBadge';
import { onGround } from '@/ui/ink';
import { Loading, Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { StoryCard } from '@/ui/story/StoryCard';
import { StoryPlayer } from '@/ui/story/StoryPlayer';
import { useStoryDeck } from '@/ui/story/useStoryDeck';
import { useCrmSummary } from '../overview/useCrmSummary';
import { ClosingCard } from './ClosingCard';
import { DigestCard } from './DigestCard';
import { MetricCard } from './MetricCard';
import { SummaryDetailSheet } from './SummaryDetailSheet';
import { fetchCrmSummaryDetail } from './summaryDetail';

const FAILED = 'This is a connection problem, not an empty pipeline.';

export function SummaryStoryScreen() {
  const { startKey, ...period } = useRouteParams('CrmSummaryStory');
  const { from, to, periodLabel } = period;
  const navigation = useAppNavigation();
  const { companyId = '' } = useAuth();
  const { canView } = useAccess();
  const [recordsOpen, setRecordsOpen] = useState(false);
  const [claimId, setClaimId] = useState<string | null>(null);

  const { overview, stories: told } = useCrmSummary(period);
  const stories = overview.error ? [] : told;
  const deck = useStoryDeck({
    count: stories.length,
    startIndex: stories.findIndex(({ key }) => key === startKey),
    paused: recordsOpen || !!claimId,
  });
  const story = stories[deck.index];
  const detail = useRead({
    question: ['crm', 'summary-detail', companyId, story?.key, from, to],
    read: () => fetchCrmSummaryDetail(companyId, story?.key ?? '', from, to),
    enabled: !!story?.hasRecords && !deck.finished,
    staleTime: 60_000,
    retries: 2,
  });

  /** Replaces this screen by the chosen one, so that "back" leads to where the summary was opened. */
  const leaveFor = (route: string, params: object) => {
    setRecordsOpen(false);
    if (navigation.isFocused()) navigation.dispatch(StackActions.replace(route, params));
  };
  const openList =
    story?.route && canView(story.grant) ? () => leaveFor(story.route, { from, to, periodLabel }) : undefined;

  function card() {
    if (overview.status === 'loading') return <Loading />;
    if (!story)
      return (
        <Notice
          icon="stats-chart"
          title={
            overview.error
              ? `Couldn't load the summary right now. ${whyFailed(overview.error, FAILED)}`
              : 'Nothing to summarise for this period.'
          }
          actionLabel="Back to CRM"
          onAction={deck.close}
        />
      );
    if (deck.finished) return <ClosingCard stories={stories} deck={deck} periodLabel={periodLabel} />;
    return (
      <StoryCard
        key={story.key}
        deck={deck}
        contentStyle={styles.content}
        background={<LinearGradient colors={[story.soft, '#FFFFFF']} style={StyleSheet.absoluteFill} />}
      >
        {story.anchor ? (
          <DigestCard stories={stories} deck={deck} />
        ) : (
          <MetricCard
            story={story}
            detail={detail.data}
            loading={detail.status === 'loading'}
            periodLabel={periodLabel}
            onOpenList={openList}
            onVerify={() => setClaimId(detail.data?.claim_id ?? null)}
            onOpenRecords={() => setRecordsOpen(true)}
          />
        )}
      </StoryCard>
    );
  }

  return (
    <>
      <StoryPlayer
        deck={deck}
        caption="BUSINESS SUMMARY"
        colors={['#0C4830', '#06301E']}
        besideCounter={
          <LookBadge look={{ label: periodLabel, color: onGround.text, background: onGround.veil }} />
        }
      >
        {card()}
      </StoryPlayer>
      {story && (
        <SummaryDetailSheet
          visible={recordsOpen}
          onClose={() => setRecordsOpen(false)}
          read={detail}
          periodLabel={periodLabel}
          listLabel={story.label}
          accent={story.ring[0]}
          can={canView}
          onOpenRecord={(row) => leaveFor(row.route, { [row.route_param]: row.id })}
          onOpenCustomer={(customerId) => leaveFor('CustomerDetail', { customerId })}
          onOpenProduct={(productId) => leaveFor('ProductDetail', { productId })}
          onOpenList={openList}
        />
      )}
      {claimId && <ClaimAuditSheet claimId={claimId} onClose={() => setClaimId(null)} />}
    </>
  );
}

const styles = StyleSheet.create({ content: { padding: 18, gap: 12 } });
