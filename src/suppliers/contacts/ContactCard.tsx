/*
 * Draws one supplier contact with name, role, badge and a tappable row for each way of reaching
 * them. Outside view mode it also offers editing, deletion and, for a contact that is not yet
 * primary, promotion to primary. Editing goes up through `onEdit`; deletion asks first, whereas
 * the promotion goes straight to `changeRelation`. The contact rows stay tappable in view mode, as
 * they change nothing stored.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { mailLink, phoneLink, whatsappLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { touch } from '@/ui/buttons/touch';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { DeleteAction, FootAction, IconAction } from '../cardParts';
import { askToRemove, changeRelation } from '../relations/relationChanges';
import {
  CONTACT_ROLES,
  deleteSupplierContact,
  type SupplierContactRecord,
  setPrimaryContact,
} from './contacts';

/**
 * Each entry ties a column of the record to its label, icon and the function that builds its link.
 * The order here is the order on the card. `as const` keeps the column names literal, so that
 * `contact[column]` is typed as text or null.
 */
const WAYS = [
  { column: 'phone', label: 'Phone', icon: 'call-outline', link: phoneLink },
  { column: 'email', label: 'Email', icon: 'mail-outline', link: mailLink },
  {
    column: 'whatsapp',
    label: 'WhatsApp',
    icon: 'logo-whatsapp',
    link: whatsappLink,
  },
] as const;

interface ContactCardProps {
  contact: SupplierContactRecord;
  isViewMode: boolean;
  onEdit: (contact: SupplierContactRecord) => void;
}

/**
 * A role that is not in `CONTACT_ROLES` is shown as stored: "support" reads "Support", while an
 * unlisted "driver" stays "driver". An empty or null role takes up no line.
 */
export function ContactCard({ contact, isViewMode, onEdit }: ContactCardProps) {
  const { id, name, role, is_primary } = contact;
  // The result of `askToRemove` is returned, so that the delete button can wait for it when it is
  // a promise.
  const remove = () =>
    askToRemove('Delete Contact', `Are you sure you want to delete ${name}?`, () =>
      deleteSupplierContact(id),
    );
  return (
    <Card style={styles.card}>
      <View style={cardStyles.row}>
        <View style={cardStyles.fill}>
          <View style={cardStyles.wrap}>
            <Text style={cardStyles.title}>{name}</Text>
            {is_primary && <Badge label="Primary" status="approved" />}
          </View>
          {role ? (
            <Text style={cardStyles.detail}>
              {CONTACT_ROLES.find(({ value }) => value === role)?.label ?? role}
            </Text>
          ) : null}
        </View>
        {!isViewMode && (
          <>
            <IconAction label={`Edit ${name}`} icon="create-outline" onPress={() => onEdit(contact)} />
            <DeleteAction label={`Delete ${name}`} onPress={remove} />
          </>
        )}
      </View>
      {WAYS.map(({ column, label, icon, link }) => {
        // Null and an empty string both skip the row, so a contact with only a phone number gets a
        // single row. The stored text is displayed as it is, and only the link passes through the
        // entry's own function.
        const stored = contact[column];
        return stored ? (
          <Pressable
            key={column}
            accessibilityRole="link"
            accessibilityLabel={`${label}: ${stored}`}
            onPress={() => openLink(label, link(stored))}
            style={({ pressed }) => [cardStyles.row, styles.way, pressed && touch.pressed]}
          >
            <Ionicons name={icon} size={18} color={theme.colors.brand.primary} />
            <Text style={cardStyles.detail}>{stored}</Text>
          </Pressable>
        ) : null;
      })}
      {!isViewMode && !is_primary && (
        <FootAction
          label="Set as Primary"
          onPress={() => changeRelation(() => setPrimaryContact(contact.supplier_id, id))}
        />
      )}
    </Card>
  );
}

/**
 * The gap is kept small because each contact row already brings a minimum height of its own.
 */
const styles = StyleSheet.create({
  card: { gap: 4 },
  way: { minHeight: 36 },
});
