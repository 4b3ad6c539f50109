/*
 * Draws the two list cards at the end of the tab, the latest inquiries and the follow-ups to come.
 * Both put their rows in a section card whose 'View all' appears only for a role that may open the
 * list. Small helpers turn raw values into what a row shows: an instant into a short time, a
 * status into a pill, a channel into a badge. An empty list gets a sentence in place of rows.
 */
import { StyleSheet, Text, View } from 'react-native';
import { deviceToday, localDate, shiftIsoDate } from '@/app/company/tenantClock';
import { TextLink } from '@/ui/buttons/TextLink';
import { Avatar } from '@/ui/cards/Avatar';
import { IconTile } from '@/ui/cards/IconTile';
import { LookBadge } from '@/ui/cards/LookBadge';
import { shortDay } from '@/ui/time/dates';
import { common, NOT_LOADING } from '../cards';
import { DatedLines } from '../DatedLines';
import { prettyTime } from '../form/formDates';
import { isStage, LEAD_STATUS_PILLS } from '../leads/stages';
import { formatFollowupWhen, pretty } from '../overview/formats';
import type { RecentInquiry, UpcomingFollowup } from '../overview/overview';
import { INQUIRY_CHANNELS } from './channels';
import { CRM_PALETTE, tinted } from './palette';
import { Link, SectionCard } from './SectionCard';
import { useLink } from './useLink';

/**
 * Shortens with age: an instant from today shows its time, one from the day before 'Yesterday',
 * and an older one its date. Empty input gives an empty label.
 */
function timeLabel(instant?: string | null): string {
  if (!instant) return '';
  const moment = new Date(instant);
  // Calendar days are compared, not elapsed hours. Something from 23:50 reads 'Yesterday' at
  // 00:10, although only twenty minutes have passed.
  const day = localDate(moment);
  if (day === deviceToday()) return prettyTime(moment);
  return day === shiftIsoDate(deviceToday(), -1) ? 'Yesterday' : shortDay(day);
}

/**
 * The check guards the table lookup. A status that isn't a known stage still gets a pill, in
 * neutral grey with its own text prettified.
 */
const pillOf = (status: string) =>
  isStage(status)
    ? LEAD_STATUS_PILLS[status]
    : { label: pretty(status), background: '#F1F5F9', color: CRM_PALETTE.inkSoft };

function InquiryAvatar({ name, channel }: Pick<RecentInquiry, 'name' | 'channel'>) {
  // The channel has to be a key of the table, since its entry is taken apart without a fallback.
  const { icon, color } = INQUIRY_CHANNELS[channel];
  return (
    <View>
      <Avatar name={name} size={40} tone={{ color: CRM_PALETTE.ink, background: CRM_PALETTE.track }} />
      <View style={styles.channel}>
        <IconTile round icon={icon} color={CRM_PALETTE.card} background={color} size={16} />
      </View>
    </View>
  );
}

/**
 * The rows and 'View all' depend on the same permission, because LeadDetail is allowed by Leads.
 * So either both can be pressed or neither can.
 */
export function RecentInquiries({ inquiries }: { inquiries: RecentInquiry[] }) {
  const link = useLink();
  return (
    <SectionCard icon="chatbubbles-outline" tint="green" title="Recent Inquiries" onViewAll={link('Leads')}>
      {!inquiries.length && <Text style={common.body}>{`No inquiries yet. ${NOT_LOADING}`}</Text>}
      {inquiries.map(({ id, name, channel, subject, status, created_at }) => (
        <Link key={id} onPress={link('LeadDetail', { leadId: id })} style={common.row}>
          <InquiryAvatar name={name} channel={channel} />
          <View style={common.fill}>
            <Text style={common.strong}>{name}</Text>
            <Text numberOfLines={1} style={common.small}>
              {subject}
            </Text>
          </View>
          <View style={styles.end}>
            <Text style={common.small}>{timeLabel(created_at)}</Text>
            <LookBadge look={pillOf(status)} />
          </View>
        </Link>
      ))}
    </SectionCard>
  );
}

/**
 * Spreading tinted gives each entry the color and background that IconTile expects, beside its
 * icon.
 */
const FOLLOWUP_KIND_STYLES = {
  call: { icon: 'call', ...tinted('green') },
  visit: { icon: 'calendar', ...tinted('blue') },
  quote: { icon: 'document-text', ...tinted('purple') },
} as const;

export function UpcomingFollowups({
  followups,
  pending,
}: {
  followups: UpcomingFollowup[];
  /**
   * The full count, of which the list may hold just a part. With 8 pending and 5 rows the last
   * line reads '+3 more pending'; it is left out when nothing remains or the role can't open the
   * list.
   */
  pending: number;
}) {
  // One handler serves 'View all', each row and the line for the rest, so a row opens the whole
  // list and not its own entry.
  const openAll = useLink()('Followups');
  return (
    <SectionCard icon="calendar-outline" tint="green" title="Upcoming Follow-ups" onViewAll={openAll}>
      {!followups.length && (
        <Text style={common.body}>{`Nothing is scheduled and waiting. ${NOT_LOADING}`}</Text>
      )}
      {followups.map(({ id, kind, subject, counterparty, description, scheduled_date, scheduled_time }) => {
        const { label, overdue } = formatFollowupWhen(scheduled_date, scheduled_time);
        // A kind other than visit or quote is drawn as a call, so the style lookup can't miss.
        // Without a counterparty the title is the subject alone, with no dangling dash.
        return (
          <Link key={id} onPress={openAll} style={common.row}>
            <IconTile
              round
              size={38}
              {...FOLLOWUP_KIND_STYLES[kind === 'visit' || kind === 'quote' ? kind : 'call']}
            />
            <DatedLines when={label} late={overdue}>
              <Text style={common.strong}>{counterparty ? `${subject} – ${counterparty}` : subject}</Text>
              <Text numberOfLines={1} style={common.small}>
                {description || 'No notes'}
              </Text>
            </DatedLines>
          </Link>
        );
      })}
      {openAll && pending > followups.length && (
        <TextLink title={`+${pending - followups.length} more pending`} onPress={openAll} />
      )}
    </SectionCard>
  );
}

/**
 * The negative offsets push the channel's bubble 2 past the avatar's corner.
 */
const styles = StyleSheet.create({
  channel: { position: 'absolute', right: -2, bottom: -2 },
  end: { alignItems: 'flex-end', gap: 3 },
});
