/*
 * Draws one supplier address as a card: its type with icon and colour, a badge when it is the
 * default, and its parts joined into one line of text. The edit and delete buttons appear only
 * outside view mode. Editing hands the whole record back through `onEdit`, while deletion runs
 * here by way of `askToRemove`.
 */
import { Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconTile } from '@/ui/cards/IconTile';
import { Badge, Card } from '@/ui/kit';
import { DeleteAction, IconAction } from '../cardParts';
import { askToRemove } from '../relations/relationChanges';
import { deleteSupplierAddress, type SupplierAddressRecord } from './addresses';
import { addressTypeOf } from './addressTypes';

interface AddressCardProps {
  address: SupplierAddressRecord;
  isViewMode: boolean;
  onEdit: (address: SupplierAddressRecord) => void;
}

export function AddressCard({ address, isViewMode, onEdit }: AddressCardProps) {
  const { id, address_line1, address_line2, city, state, postal_code, country } = address;
  // A stored type that is not in the list still gets an icon, colour and label, those of "Other".
  const type = addressTypeOf(address.address_type);
  const remove = () =>
    askToRemove('Delete Address', 'Are you sure you want to delete this address?', () =>
      deleteSupplierAddress(id),
    );
  // Empty and null parts are dropped before joining, so no stray commas appear: "Unit 4", null,
  // "Deira", "Dubai", "" and "UAE" read "Unit 4, Deira, Dubai, UAE".
  return (
    <Card style={cardStyles.stack}>
      <View style={cardStyles.row}>
        <IconTile icon={type.icon} color={type.color} />
        <View style={[cardStyles.wrap, cardStyles.fill]}>
          <Text style={cardStyles.title}>{type.label}</Text>
          {address.is_default && <Badge label="Default" status="approved" />}
        </View>
        {!isViewMode && (
          <>
            <IconAction
              label={`Edit ${address_line1}`}
              icon="create-outline"
              onPress={() => onEdit(address)}
            />
            <DeleteAction label={`Delete ${address_line1}`} onPress={remove} />
          </>
        )}
      </View>
      <Text style={cardStyles.detail}>
        {[address_line1, address_line2, city, state, postal_code, country].filter(Boolean).join(', ')}
      </Text>
    </Card>
  );
}
