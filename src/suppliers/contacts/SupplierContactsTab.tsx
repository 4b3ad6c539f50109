/*
 * Connects the list of a supplier's contacts with the sheet that adds and edits them. Opening the
 * sheet with null means a new contact, and opening it with a record means an edit, so the cards
 * can be given `open` directly as their edit handler.
 */
import { useSheet } from '@/ui/asking/useSheet';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { RelationList, type RelationTabProps, useRelation } from '../relations/RelationList';
import { ContactCard } from './ContactCard';
import { ContactSheet } from './ContactSheet';
import { fetchSupplierContacts, type SupplierContactRecord } from './contacts';

export function SupplierContactsTab({ supplierId, isViewMode, paddingBottom }: RelationTabProps) {
  // Deleted contacts do not appear, since the fetch asks for active rows only.
  const contacts = useRelation('contacts', supplierId, fetchSupplierContacts);
  const [sheet, open] = useSheet<SupplierContactRecord | null>();
  // Belongs to the tab, so it remains when the sheet is unmounted on closing. The `key` on the
  // sheet remounts it when `sheet.id` changes, so one contact's fields do not carry over to
  // another.
  const entry = useNewRecord();
  return (
    <>
      <RelationList
        rows={contacts}
        isViewMode={isViewMode}
        paddingBottom={paddingBottom}
        add={{ title: 'Add Contact', onPress: () => open(null) }}
        empty={{
          icon: 'people-outline',
          title: 'No contacts added yet',
          hint: 'Add contacts to manage supplier communications',
        }}
        card={(contact) => <ContactCard contact={contact} isViewMode={isViewMode} onEdit={open} />}
      />
      {sheet && <ContactSheet key={sheet.id} supplierId={supplierId} sheet={sheet} entry={entry} />}
    </>
  );
}
