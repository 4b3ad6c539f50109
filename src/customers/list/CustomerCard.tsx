import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { Avatar, SOFT_GREEN } from '@/ui/cards/Avatar';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Card, Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { call, writeMail, writeOnWhatsApp } from '../contact';
import { type BuyingTag, buyingTags, daysSinceOrder, listSegment, SEGMENT_LOOKS } from '../segments';
import type { ListedCustomer } from '../service/customerList';

const TAG_COLORS: Readonly<Record<BuyingTag, { color: string; backgroundColor: string }>> = {
  'high-value': { color: '#10B981', backgroundColor: '#D1FAE5' },
  'frequent-buyer': { color: '#6366F1', backgroundColor: '#EEF2FF' },
  dormant: { color: '#EF4444', backgroundColor: '#FEE2E2' },
  vip: { color: '#F59E0B', backgroundColor: '#FEF3C7' },
};
const LONG_AGO = { icon: 'alert-circle', color: '#EF4444', background: '#FEE2E2' } as const;
const ASSIGNEE = { icon: 'user', color: '#7C3AED', background: '#EDE9FE' } as const;
const CREATOR = { icon: 'user-plus', color: '#2563EB', background: '#DBEAFE' } as const;

interface CustomerCardProps {
  customer: ListedCustomer;
  onOpen: (customerId: string) => void;
}

export const CustomerCard = memo(function CustomerCard({ customer, onOpen }: CustomerCardProps) {
  const { id, name, company_name, phone, email, assignee, created_by_user: creator } = customer;
  const tags = buyingTags(customer);
  const days = daysSinceOrder(customer) ?? 0;
  return (
    <Card elevated style={styles.card}>
      <Pressable
        accessibilityRole="button"
        onPress={() => onOpen(id)}
        style={({ pressed }) => [styles.body, pressed && styles.pressed]}
      >
        <View style={styles.row}>
          <Avatar name={name} letters={1} size={40} tone={SOFT_GREEN} />
          <View style={styles.names}>
            <Text style={styles.name}>{name}</Text>
            {company_name ? <Text style={styles.company}>{company_name}</Text> : null}
          </View>
          <LookBadge look={SEGMENT_LOOKS[listSegment(customer)]} />
        </View>
        <View style={styles.facts}>
          <IconFact icon="feather:shopping-bag">{`${customer.total_orders ?? 0} orders`}</IconFact>
          <Currency size="sm" amount={customer.total_spent ?? 0} />
          {customer.visit_count > 0 && (
            <IconFact icon="feather:map-pin" color="#7C3AED">{`${customer.visit_count} visits`}</IconFact>
          )}
        </View>
        {tags.length > 0 && (
          <View style={styles.chips}>
            {tags.map((tag) => (
              <Badge key={tag} label={tag.replace('-', ' ').toUpperCase()} {...TAG_COLORS[tag]} />
            ))}
            {days > 60 && <LookBadge look={LONG_AGO} label={`${days}d ago`} />}
          </View>
        )}
      </Pressable>
      <View style={[styles.row, styles.foot]}>
        {phone ? (
          <>
            <IconButton look="soft" icon="call-outline" label={`Call ${name}`} onPress={() => call(phone)} />
            <IconButton
              look="soft"
              icon="logo-whatsapp"
              label={`WhatsApp ${name}`}
              onPress={() => writeOnWhatsApp(phone)}
            />
          </>
        ) : null}
        {email ? (
          <IconButton
            look="soft"
            icon="mail-outline"
            label={`Email ${name}`}
            onPress={() => writeMail(email)}
          />
        ) : null}
        <Pressable accessible={false} onPress={() => onOpen(id)} style={[styles.chips, styles.people]}>
          {assignee && <LookBadge look={ASSIGNEE} label={assignee.name ?? ''} />}
          {creator && creator.id !== assignee?.id && <LookBadge look={CREATOR} label={creator.name ?? ''} />}
        </Pressable>
      </View>
    </Card>
  );
});

const styles = StyleSheet.create({
  card: { marginTop: 12, marginHorizontal: 16, padding: 0 },
  body: { gap: 10, padding: 14, paddingBottom: 10 },
  foot: { gap: 8, paddingHorizontal: 14, paddingBottom: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  names: { flex: 1 },
  name: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  company: { fontSize: 13, color: theme.colors.text.secondary },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 14, rowGap: 4 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  people: { flex: 1, justifyContent: 'flex-end' },
  pressed: { opacity: 0.7 },
});
