import Feather from '@expo/vector-icons/Feather';
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Fact } from '@/ui/cards/Fact';
import { IconTile } from '@/ui/cards/IconTile';
import { LookBadge } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import { Badge } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatDayWithYear } from '@/ui/time/dates';
import { keyInWords } from '@/ui/words';
import type { Customer360Data } from './customer360';
import { Entry, RowsSection, Section, text } from './sections';
import { deliveryPill, numberOr } from './wording';

export const DeliveriesCard = ({ deliveries }: Customer360Data) => (
  <RowsSection title="Delivery History" icon="truck" color="#0D9488" rows={deliveries}>
    {(rows) =>
      rows.map(({ id, dn_number, delivery_date, receiver_name, status, cod_amount, cod_collected }) => (
        <Entry
          key={id}
          title={numberOr(dn_number, 'DN', id)}
          lines={[
            delivery_date && formatDayWithYear(delivery_date),
            receiver_name && `Received by: ${receiver_name}`,
          ]}
        >
          <LookBadge look={deliveryPill(status)} />
          {(cod_amount ?? 0) > 0 && (
            <Text style={text.small}>{`COD ${formatCurrency(cod_amount)} ${cod_collected ? '✓' : '○'}`}</Text>
          )}
        </Entry>
      ))
    }
  </RowsSection>
);

const INTERACTION_ICONS = new Map<string, FeatherName>([
  ['call', 'phone'],
  ['visit', 'map-pin'],
  ['email', 'mail'],
  ['meeting', 'users'],
  ['note', 'file-text'],
]);

export const InteractionsCard = ({ interactions }: Customer360Data) => (
  <RowsSection title="Interactions" icon="message-square" color="#3B82F6" rows={interactions}>
    {(rows) =>
      rows.map(
        ({
          id,
          interaction_type,
          interaction_date,
          subject,
          outcome,
          follow_up_required,
          follow_up_date,
        }) => (
          <Entry
            key={id}
            leading={
              <IconTile
                round
                icon={`feather:${INTERACTION_ICONS.get(interaction_type || 'note') ?? 'message-circle'}`}
                color="#3B82F6"
                size={32}
              />
            }
            title={keyInWords(interaction_type || 'note')}
            lines={[subject, outcome && `Outcome: ${outcome}`]}
            below={
              follow_up_required && follow_up_date ? (
                <Badge
                  leading={<Feather name="clock" size={12} color="#B45309" />}
                  label={`Follow-up: ${formatDayWithYear(follow_up_date)}`}
                  color="#B45309"
                  backgroundColor="#FEF3C7"
                />
              ) : null
            }
          >
            <Text style={text.small}>{formatDayWithYear(interaction_date)}</Text>
          </Entry>
        ),
      )
    }
  </RowsSection>
);

export function DetailsCard({ profile }: Customer360Data) {
  const { city, state, country, payment_terms_days, notes } = profile;
  const details = Object.entries({
    Location: (city || state) && [city, state, country].filter(Boolean).join(', '),
    Address: profile.address,
    'Tax ID': profile.tax_id,
    'Payment Terms': payment_terms_days === null ? '—' : `${payment_terms_days} days`,
    Source: profile.source,
    'Sales Rep': profile.sales_rep?.name,
  }).filter(([, value]) => value);
  return (
    <Section title="Profile Details" icon="user" color="#6B7280">
      {details.map(([label, value]) => (
        <Fact key={label} label={label} value={value} />
      ))}
      {notes ? (
        <View style={styles.notes}>
          <Text style={text.strong}>Notes</Text>
          <Text style={text.small}>{notes}</Text>
        </View>
      ) : null}
    </Section>
  );
}

const styles = StyleSheet.create({
  notes: {
    gap: 4,
    padding: 10,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.neutral.surface,
  },
});
