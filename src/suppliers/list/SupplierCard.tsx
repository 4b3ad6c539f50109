/*
 * Draws one supplier of the list as a card with its type, status, contact facts and terms, and a
 * row of actions at the foot. Pressing the body opens the supplier by its id, while the actions
 * call, mail, switch the status or delete. Switching and deleting are handed to the list's
 * actions, which ask first and read the list again. The card keeps no state of its own and shows a
 * change once it is given the new record.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Platform, Pressable, StyleSheet, Text, View } from 'react-native';
import type { SupplierRecord } from '@/inventory/suppliers/supplierRecords';
import { mailLink, phoneLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { touch } from '@/ui/buttons/touch';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { IconTile } from '@/ui/cards/IconTile';
import { AMBER, BLUE, GREEN, GREY, RED } from '@/ui/cards/inks';
import { Labelled } from '@/ui/cards/Labelled';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { DeleteAction, daysText, IconAction, Terms } from '../cardParts';
import { OWN_PURPLE } from '../form/supplierTypes';
import { handleDelete, handleToggleStatus } from './supplierActions';

/**
 * The tile takes only the icon and colour from this look, while the badge gets the whole object
 * spread into its props.
 */
const OWN = {
  value: 'own',
  label: 'Own Mfg',
  icon: 'construct',
  color: OWN_PURPLE,
  backgroundColor: '#F3E8FF',
} as const;
/**
 * Stands for every type other than internal manufacturing, so an agent is shown as External too.
 */
const EXTERNAL = {
  value: 'external',
  label: 'External',
  icon: 'business',
  color: BLUE,
  backgroundColor: '#DBEAFE',
} as const;
/**
 * Keyed by the stored status. One without an entry here falls back to a grey badge with its raw
 * text, so 'paused' would read 'paused'.
 */
const STATUSES: Record<string, { label: string; color: string; backgroundColor: string }> = {
  active: { label: 'Active', color: GREEN, backgroundColor: '#D1FAE5' },
  inactive: { label: 'Inactive', color: AMBER, backgroundColor: '#FEF3C7' },
  blacklisted: { label: 'Blacklisted', color: RED, backgroundColor: '#FEE2E2' },
};

interface SupplierCardProps {
  supplier: SupplierRecord;
  /**
   * Takes the id, so that one function can serve all the cards of a list.
   */
  onOpen: (id: string) => void;
}

/**
 * The memo skips drawing while supplier and onOpen are both the same as before, so the parent has
 * to pass an onOpen that stays the same between renders. Optional parts are turned into a boolean
 * or null first, because React Native fails on a bare empty string or 0 outside a Text. A rating
 * of 0 is left out like a missing one.
 */
export const SupplierCard = memo(function SupplierCard({ supplier, onOpen }: SupplierCardProps) {
  const { name, code, phone, email, status, rating } = supplier;
  const type = supplier.supplier_type === 'internal_manufacturing' ? OWN : EXTERNAL;
  // Only active counts as switched on: an inactive and a blacklisted supplier both get the
  // Activate button, which matches the status that handleToggleStatus moves them to.
  const isActive = status === 'active';
  return (
    <Card style={styles.card}>
      <Pressable
        accessibilityRole="button"
        onPress={() => onOpen(supplier.id)}
        style={({ pressed }) => [styles.body, pressed && touch.pressed]}
      >
        <View style={cardStyles.row}>
          <IconTile icon={type.icon} color={type.color} />
          <View style={cardStyles.fill}>
            <Text style={cardStyles.title}>{name}</Text>
            {code ? <Text style={[cardStyles.small, styles.code]}>{code}</Text> : null}
          </View>
          <View style={styles.badges}>
            <Badge {...type} style={styles.badge} />
            <Badge
              {...(STATUSES[status] ?? { label: status, color: GREY, backgroundColor: '#F3F4F6' })}
              style={styles.badge}
            />
          </View>
        </View>
        <View style={cardStyles.wrap}>
          {!!supplier.contact_person && <IconFact icon="person-outline">{supplier.contact_person}</IconFact>}
          {!!phone && <IconFact icon="call-outline">{phone}</IconFact>}
          {!!supplier.city && <IconFact icon="location-outline">{supplier.city}</IconFact>}
        </View>
        <Terms>
          <Labelled label="Payment" value={daysText(supplier.payment_terms_days)} />
          <Labelled label="Lead Time" value={daysText(supplier.lead_time_days)} />
          {rating ? (
            <Labelled
              label="Rating"
              value={
                <>
                  <Ionicons name="star" size={13} color={AMBER} /> {rating}/5
                </>
              }
            />
          ) : null}
        </Terms>
      </Pressable>
      <View style={styles.buttons}>
        {phone ? (
          <IconAction
            label={`Call ${name}`}
            icon="call"
            color={theme.colors.brand.primary}
            onPress={() => openLink('Phone', phoneLink(phone))}
          />
        ) : null}
        {email ? (
          <IconAction
            label={`Email ${name}`}
            icon="mail"
            color={EXTERNAL.color}
            onPress={() => openLink('Email', mailLink(email))}
          />
        ) : null}
        <IconAction
          label={`${isActive ? 'Deactivate' : 'Activate'} ${name}`}
          icon={isActive ? 'pause' : 'play'}
          color={isActive ? AMBER : GREEN}
          onPress={() => handleToggleStatus(supplier)}
        />
        <DeleteAction label={`Delete ${name}`} onPress={() => handleDelete(supplier)} />
      </View>
    </Card>
  );
});

/**
 * The card gives up its own padding so that the pressable body reaches its edges. The body's
 * bottom padding of 48 keeps free the strip in which the absolutely placed buttons lie, so a
 * change in the height of the buttons has to be matched there.
 */
const styles = StyleSheet.create({
  card: { padding: 0, marginHorizontal: theme.spacing.md, marginBottom: theme.spacing.sm },
  // The buttons lie over its foot: inside it they would be buttons within a button.
  body: { gap: 10, padding: theme.card.padding, paddingBottom: 48 },
  buttons: { position: 'absolute', right: 8, bottom: 4, flexDirection: 'row', gap: 4 },
  code: { marginTop: 2, fontFamily: Platform.select({ ios: 'Menlo', default: 'monospace' }) },
  badges: { gap: 4 },
  badge: { alignSelf: 'flex-end', paddingVertical: 2 },
});
