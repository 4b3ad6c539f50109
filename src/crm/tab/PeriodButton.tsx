/*
 * Lets the user change the period of the whole screen from a calendar button in the header. The
 * button opens a bottom sheet of options; a tap reports the option to the parent and closes the
 * sheet. Only the sheet's open state lives here, while the chosen option comes in from outside and
 * shows as current once the parent passes it back.
 */
import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { chosenState } from '@/ui/chosenState';
import { common } from '../cards';
import { type CrmPeriodOption, PERIOD_OPTIONS } from '../overview/periods';
import { HeaderButton } from './CrmHeader';
import { CRM_PALETTE } from './palette';

export function PeriodButton({
  value,
  onChange,
}: {
  /**
   * Also read out in the button's label, since the calendar icon alone doesn't tell which period
   * applies.
   */
  value: CrmPeriodOption;
  onChange: (option: CrmPeriodOption) => void;
}) {
  const [open, setOpen] = useState(false);
  // Runs for the current option as well, so tapping it again simply closes the sheet with the same
  // choice. Dismissing the sheet skips this and leaves the period as it was.
  const choose = (option: CrmPeriodOption) => {
    onChange(option);
    setOpen(false);
  };
  return (
    <>
      <HeaderButton
        icon="calendar"
        label={`Change period, currently ${value.label}. Applies to the whole screen.`}
        onPress={() => setOpen(true)}
      />
      <BottomSheet visible={open} onClose={() => setOpen(false)} title="Period — applies to the whole screen">
        <View>
          {PERIOD_OPTIONS.map((option) => {
            // Compared by key and not by object, so an equal option from another array would still
            // be marked.
            const current = option.key === value.key;
            return (
              <Pressable
                key={option.key}
                accessibilityRole="button"
                accessibilityLabel={option.label}
                {...chosenState(current)}
                onPress={() => choose(option)}
                style={[common.row, styles.row, current && styles.current]}
              >
                <Text style={[styles.label, current && styles.currentLabel]}>{option.label}</Text>
                {current && <Feather name="check" size={18} color={CRM_PALETTE.greenDark} />}
              </Pressable>
            );
          })}
        </View>
      </BottomSheet>
    </>
  );
}

const styles = StyleSheet.create({
  row: { padding: 14, borderRadius: 12 },
  current: { backgroundColor: CRM_PALETTE.greenSoft },
  label: { flex: 1, fontSize: 15, color: CRM_PALETTE.ink },
  currentLabel: { fontWeight: '700', color: CRM_PALETTE.greenDark },
});
