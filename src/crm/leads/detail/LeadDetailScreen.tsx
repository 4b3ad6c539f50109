import { View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { isOwnedByUser } from '@/app/access/ownership';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Loading } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { dotted } from '@/ui/words';
import { common, MessageCard } from '../../cards';
import { FormShell } from '../../form/FormShell';
import { FC } from '../../form/palette';
import { pretty } from '../../overview/formats';
import type { LeadRecord } from '../../records';
import { fetchLeadDetail, type LeadDetail } from '../leads';
import { LEAD_STATUS_PILLS, stageOf } from '../stages';
import { DetailsCard } from './DetailsCard';
import { ActivityCard, FollowupsCard } from './historyCards';
import { PipelineCard } from './PipelineCard';
import { ContactTiles, Tile } from './tiles';

export function LeadDetailScreen() {
  const leadId = useRouteParams('LeadDetail')?.leadId;
  const { companyId = '', user } = useAuth();
  const access = useAccess();
  const detail = useRead({
    question: ['crm', 'lead-detail', companyId, leadId],
    read: () => fetchLeadDetail(companyId, leadId),
    enabled: !!companyId && !!leadId && access.loaded,
    staleTime: 30_000,
    retries: 2,
  });
  const lead = detail.data?.lead;
  const refused =
    !!lead && access.dataScope('leads') === 'own' && !isOwnedByUser('leads', lead, { userId: user?.id });
  const shown = refused ? undefined : detail.data;
  const subtitle = {
    ready: refused ? 'Not accessible' : dotted(lead?.company_name, pretty(lead?.source)) || 'Lead',
    failed: 'Could not load',
    loading: 'Loading…',
  }[detail.status];
  const showMove = (changes: Partial<LeadRecord>) =>
    detail.change((before) => ({ ...before, lead: { ...before.lead, ...changes } }));

  return (
    <FormShell title={shown?.lead.name ?? 'Lead'} subtitle={subtitle} read={detail}>
      {detail.status === 'loading' && !!leadId && <Loading />}
      {!!detail.error && (
        <MessageCard
          title="Could not load this lead"
          message={messageOf(detail.error, 'This is a connection problem, not a missing lead.')}
          onRetry={detail.retry}
        />
      )}
      {refused && <MessageCard title="You don't have access to this lead" />}
      {shown && <Sections key={leadId} {...shown} onMoved={showMove} />}
    </FormShell>
  );
}

function Sections({
  lead,
  activities,
  followups,
  onMoved,
}: LeadDetail & { onMoved: (changes: Partial<LeadRecord>) => void }) {
  const { navigate } = useAppNavigation();
  const about = { leadId: lead.id, leadName: lead.name };
  return (
    <>
      <View style={common.row}>
        <LookBadge look={{ ...LEAD_STATUS_PILLS[stageOf(lead.status)], background: FC.card }} />
      </View>
      <ContactTiles lead={lead} />
      <PipelineCard lead={lead} onMoved={onMoved} />
      <DetailsCard lead={lead} />
      <ActivityCard activities={activities} onLog={() => navigate('LogActivity', about)} />
      <FollowupsCard followups={followups} onViewAll={() => navigate('Followups')} />
      <View style={common.row}>
        <Tile
          icon="location-outline"
          label="Schedule Visit"
          onPress={() => navigate('ScheduleVisit', about)}
        />
        <Tile icon="document-text-outline" label="New Quote" onPress={() => navigate('QuoteForm', {})} />
      </View>
    </>
  );
}
