/*
 * Shows a search page whose typed text feeds `useSearch`, and hands the tapped row to the caller.
 * What the search returns decides between the rows, a loading sign, a failure notice with a retry
 * and a notice that nothing was found. The caller owns `open`, so picking a row reports it but
 * does not close the page from here.
 */
import { type ReactElement, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { NoneRow, PickerRow } from '@/ui/asking/PickerRow';
import { PickerPage } from '@/ui/asking/PickerSheet';
import { Loading, Notice } from '@/ui/notices/Notice';
import { useSearch } from '@/ui/read/useSearch';
import { theme } from '@/ui/theme';

interface OptionPickerProps<Option> {
  /** "Product", "Supplier" or "Customer". */
  what: string;
  placeholder: string;
  open: boolean;
  search: (text: string) => Promise<Option[]>;
  /** What a row says beside the name. */
  describe?: (option: Option) => { detail: string | null; trailing?: ReactElement };
  /** A first row for choosing none. */
  noneLabel?: string;
  /**
   * Gets null from the none row, which is there only when `noneLabel` is given.
   */
  onPick: (option: Option | null) => void;
  onClose: () => void;
}

/** A full-screen list to choose one record from, searched as the user types. */
export function OptionPicker<Option extends { id: string; name: string }>({
  what,
  placeholder,
  open,
  search,
  describe,
  noneLabel,
  onPick,
  onClose,
}: OptionPickerProps<Option>) {
  const [text, setText] = useState('');
  const { found, searching, error, retry } = useSearch({
    question: ['quotes', 'options', what],
    text,
    search,
    enabled: open,
    logAs: `${what} search failed:`,
  });
  const failed = !!error;
  // The text is state of this component and outlives a pick while it stays mounted, so it is
  // emptied here; otherwise the next search would start with the old words.
  const pick = (option: Option | null) => {
    setText('');
    onPick(option);
  };

  // Stands in for an empty list. Searching is asked first, so that a retry can show the loading
  // sign and not the old failure. When older rows are still there, the header row offers the
  // retry.
  const nothing = searching ? (
    <Loading />
  ) : failed ? (
    <Notice
      icon="feather:wifi-off"
      title="Search failed"
      message="Check your network and try again."
      actionLabel="Retry"
      onAction={retry}
    />
  ) : (
    <Notice icon="search-outline" title={`No ${what.toLowerCase()}s found`} />
  );

  return (
    <PickerPage
      visible={open}
      title={`Select ${what}`}
      onClose={onClose}
      search={{
        autoFocus: true,
        accessibilityLabel: placeholder,
        placeholder,
        value: text,
        onChangeText: setText,
      }}
      data={found}
      ListHeaderComponent={
        <>
          {failed && found.length > 0 && (
            <PickerRow onPress={retry}>
              <Text style={styles.failed}>The search failed, these rows are older. Retry</Text>
            </PickerRow>
          )}
          {noneLabel && <NoneRow label={noneLabel} onPress={() => pick(null)} />}
        </>
      }
      ListEmptyComponent={nothing}
      renderItem={({ item }) => (
        <PickerRow title={item.name} {...describe?.(item)} onPress={() => pick(item)} />
      )}
    />
  );
}

const styles = StyleSheet.create({
  failed: { fontSize: theme.fontSize.sm, color: theme.colors.semantic.danger },
});
