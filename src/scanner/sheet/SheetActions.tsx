/*
 * Lays out the buttons under a scanned product as far as the rights allow. Most of them open
 * another screen with the product's id, while the cart button hands the product and the typed
 * discount to the hook that saves it. The hook answers whether a save is running, and together
 * with the discount's error that decides how the cart button looks and whether it can be pressed.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { QrScanResult } from '@/inventory/codes/resolveCode';
import { inventoryStyles } from '@/inventory/inventoryStyles';
import type { IconName } from '@/ui/iconName';
import { colors } from '@/ui/theme';
import type { SheetRights } from './sheetRights';
import { useAddToCart } from './useAddToCart';
import type { Discount } from './useDiscount';

interface SheetActionsProps {
  product: QrScanResult;
  rights: SheetRights;
  /**
   * Must be the same object that the discount fields edit, since its entry and limits become the
   * price in the cart.
   */
  discount: Discount;
  onClose: () => void;
}

/** The buttons below the product. The sheet closes by itself when one of them opens another screen. */
export function SheetActions({ product, rights, discount, onClose }: SheetActionsProps) {
  const { navigate } = useAppNavigation();
  // A result can come without an id. The buttons that need one are then left out, and just the
  // button to scan again remains.
  const { productId } = product;
  // Called even without a product id, because hooks must run on every render; adding then does
  // nothing.
  const { addToCart, isAdding } = useAddToCart(product, discount, onClose);
  return (
    <View style={styles.grid}>
      {productId ? (
        <>
          {rights.canViewDetails && (
            <Action
              icon="information-circle-outline"
              label="Details"
              onPress={() => navigate('ProductDetail', { productId })}
            />
          )}
          {rights.canAddToBucket && (
            <Action
              isMain
              icon={discount.error ? 'alert-circle-outline' : 'cart-outline'}
              label={isAdding ? 'Adding...' : discount.error ? 'Invalid Price' : 'Add to Cart'}
              isDimmed={isAdding || !!discount.error}
              disabled={isAdding}
              onPress={addToCart}
            />
          )}
          {rights.canAdjustStock && (
            <Action
              icon="add-circle-outline"
              label="Adjust"
              onPress={() => navigate('StockAdjustment', { productId, mode: 'add' })}
            />
          )}
          {rights.canTransferStock && (
            <Action
              icon="swap-horizontal"
              label="Transfer"
              onPress={() => navigate('StockTransfer', { productId })}
            />
          )}
          {rights.canEditProduct && (
            <Action
              icon="create-outline"
              label="Edit"
              onPress={() => navigate('AddProduct', { productId })}
            />
          )}
        </>
      ) : null}
      <Action icon="scan-outline" label="Scan Again" onPress={onClose} />
    </View>
  );
}

interface ActionProps {
  icon: IconName;
  label: string;
  onPress: () => void;
  isMain?: boolean;
  /**
   * Kept apart from `disabled`: a wrong price dims the cart button but leaves it pressable, so
   * that a press can show the reason in an alert. While an item is being added the button is both
   * dimmed and disabled.
   */
  isDimmed?: boolean;
  disabled?: boolean;
}

/**
 * The rest of the props, the press handler and the disabled flag, go straight to the Pressable. A
 * new prop that isn't taken out by name here ends up there too.
 */
function Action({ icon, label, isMain, isDimmed, ...press }: ActionProps) {
  const color = isMain ? colors.neutral.white : colors.text.primary;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      {...press}
      style={({ pressed }) => [
        styles.action,
        isMain && styles.main,
        (pressed || isDimmed) && inventoryStyles.pressed,
      ]}
    >
      <Ionicons name={icon} size={20} color={color} />
      <Text style={[styles.label, { color }]}>{label}</Text>
    </Pressable>
  );
}

/**
 * A basis of 30% puts up to three buttons in a row, since a fourth would need 120% of the width.
 * Growing lets the buttons of a shorter last row fill it.
 */
const styles = StyleSheet.create({
  grid: { ...inventoryStyles.ruled, flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16 },
  action: {
    flexGrow: 1,
    flexBasis: '30%',
    alignItems: 'center',
    gap: 2,
    paddingVertical: 8,
    borderRadius: 12,
    backgroundColor: colors.neutral.card,
  },
  main: { backgroundColor: colors.brand.primary },
  label: { fontSize: 13, fontWeight: '600' },
});
