/*
 * Shows the queue's search field beside a button that flips between searching customers and
 * searching employees. Both write to the queue's filter through `narrow`, and the field shows the
 * filter's search text directly, so typing appears without waiting for the delayed search.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { IconFact } from '@/ui/cards/IconFact';
import { onGround } from '@/ui/ink';
import { HeaderSearch } from '@/ui/screen/HeaderSearch';
import { common } from '../commonStyles';
import type { Queue } from './useQueue';

/** The header's search field, with the switch between customers and employees. */
export function QueueSearch({ queue: { filter, narrow } }: { queue: Queue }) {
  const forCustomer = filter.mode === 'customer';
  const other = forCustomer ? 'employee' : 'customer';
  // The button sends nothing but the mode, and `narrow` merges it into the filter, so words
  // already typed are kept and matched against the other kind of name.
  return (
    <View style={common.row}>
      <View style={common.fill}>
        <HeaderSearch
          placeholder={`Search ${filter.mode}...`}
          value={filter.search}
          onChange={(search) => narrow({ search })}
        />
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`Search by ${other}`}
        hitSlop={8}
        onPress={() => narrow({ mode: other })}
        style={styles.mode}
      >
        <IconFact icon={forCustomer ? 'person-outline' : 'briefcase-outline'} color={onGround.text}>
          {forCustomer ? 'Cust' : 'Emp'}
        </IconFact>
      </Pressable>
    </View>
  );
}

/**
 * The fixed width keeps the search field from shifting when the label changes between "Cust" and
 * "Emp".
 */
const styles = StyleSheet.create({
  mode: {
    justifyContent: 'center',
    width: 62,
    height: 32,
    paddingLeft: 8,
    borderLeftWidth: 1,
    borderLeftColor: onGround.veil,
  },
});
