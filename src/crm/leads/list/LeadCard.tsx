import Feather from '@expo/vector-icons/Feather';
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { mailLink, phoneLink, whatsappLink } from '@/platform/links/contactLinks';
import { tryLink } from '@/platform/links/openLink';
import type { Look } from '@/ui/cards/LookBadge';
import { LookBadge } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import { formatRelativeTime } from '@/ui/time/dates';
import { common } from '../../cards';
import { FC } from '../../form/palette';
import { digitsOf } from '../../phoneNumbers';
import { stageOf } from '../stages';
import { isHot, type ListedLead } from './leadList';
import { LEAD_STAGE_CONFIG } from './stageFilters';

const LEAD_SOURCE_ICONS = new Map<string, FeatherName>([
  ['website', 'globe'],
  ['referral', 'users'],
  ['social', 'instagram'],
  ['walkin', 'map-pin'],
  ['cold_call', 'phone-outgoing'],
  ['advertisement', 'radio'],
]);

interface LeadCardProps {
  lead: ListedLead;
  duplicate: boolean;
  onOpen: (leadId: string) => void;
}

export const LeadCard = memo(function LeadCard({ lead, duplicate, onOpen }: LeadCardProps) {
  const { name, phone, email, source, assignee, created_by_user: maker } = lead;
  const stage = LEAD_STAGE_CONFIG[stageOf(lead.status)];
  return (
    <View style={[common.card, styles.card]}>
      {/* Lies under the card's own buttons, which a button around them would hide from a screen reader. */}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${name}, ${stage.label}`}
        onPress={() => onOpen(lead.id)}
        style={StyleSheet.absoluteFill}
      />
      {lead.priority === 'high' && <View style={styles.edge} />}
      <View style={[common.row, styles.passive]}>
        <View style={common.fill}>
          <View style={styles.line}>
            <Text style={[common.title, styles.shrinks]}>{name}</Text>
            {isHot(lead) && (
              <View>
                <LookBadge look={{ icon: 'zap', label: 'HOT', color: '#F59E0B', background: '#FEF3C7' }} />
              </View>
            )}
            {duplicate && (
              <View accessibilityLabel="Possible duplicate" style={styles.duplicate}>
                <Feather name="copy" size={11} color={FC.red} />
              </View>
            )}
          </View>
          {lead.company_name ? <Text style={common.body}>{lead.company_name}</Text> : null}
        </View>
        <LookBadge look={stage} />
      </View>
      {source ? (
        <View style={[styles.line, styles.passive]}>
          <Feather name={LEAD_SOURCE_ICONS.get(source) ?? 'user'} size={13} color={FC.inkSoft} />
          <Text style={[common.small, common.fill]}>{source.replaceAll('_', ' ')}</Text>
          <Text style={common.small}>{formatRelativeTime(lead.created_at)}</Text>
        </View>
      ) : null}
      <View style={[styles.line, styles.buttons]}>
        {phone ? (
          <Reach
            icon="phone"
            label={`Call ${name}`}
            color="#3B82F6"
            background="#EFF6FF"
            link={phoneLink(phone)}
          />
        ) : null}
        {phone ? (
          <Reach
            icon="message-circle"
            label={`WhatsApp ${name}`}
            color="#25D366"
            background="#DCFCE7"
            link={whatsappLink(digitsOf(phone))}
          />
        ) : null}
        {email ? (
          <Reach
            icon="mail"
            label={`Email ${name}`}
            color="#6366F1"
            background="#EEF2FF"
            link={mailLink(email)}
          />
        ) : null}
        <View style={[styles.line, styles.people, styles.passive]}>
          {assignee && (
            <LookBadge
              look={{ icon: 'user', label: assignee.name, color: '#7C3AED', background: '#F3E8FF' }}
            />
          )}
          {maker && maker.id !== assignee?.id && (
            <LookBadge
              look={{ icon: 'user-plus', label: maker.name, color: '#3B82F6', background: '#EFF6FF' }}
            />
          )}
        </View>
      </View>
    </View>
  );
});

function Reach({ icon, label, color, background, link }: Look & { link: string }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={3}
      onPress={() => void tryLink(link)}
      style={[common.centred, styles.reach, { backgroundColor: background }]}
    >
      <Feather name={icon} size={16} color={color} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: 9, padding: 14, marginHorizontal: 16, marginTop: 10, overflow: 'hidden' },
  edge: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 4, backgroundColor: FC.red },
  passive: { pointerEvents: 'none' },
  buttons: { pointerEvents: 'box-none' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  shrinks: { flexShrink: 1 },
  duplicate: { padding: 5, borderRadius: 11, backgroundColor: '#FEE2E2' },
  people: { flex: 1, flexWrap: 'wrap', justifyContent: 'flex-end' },
  reach: { width: 38, height: 38, borderRadius: 19 },
});
