import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactElement, useState } from 'react';
import { FlatList, KeyboardAvoidingView, Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SearchField } from '@/ui/fields/SearchField';
import { Paper } from '@/ui/ink';
import { Loading, Notice } from '@/ui/notices/Notice';
import { useSearch } from '@/ui/read/useSearch';
import { theme } from '@/ui/theme';

interface OptionPickerProps<Option> {
  /** "Product", "Supplier" or "Customer". */
  what: string;
  placeholder: string;
  open: boolean;
  search: (text: string) => Promise<Option[]>;
  renderOption?: (option: Option) => ReactElement;
  /** A first row for choosing none. */
  noneLabel?: string;
  onPick: (option: Option | null) => void;
  onClose: () => void;
}

/** A full-screen list to choose one record from, searched as the user types. */
export function OptionPicker<Option extends { id: string; name: string }>({
  what,
  placeholder,
  open,
  search,
  renderOption,
  noneLabel,
  onPick,
  onClose,
}: OptionPickerProps<Option>) {
  const insets = useSafeAreaInsets();
  const [text, setText] = useState('');
  const { found, searching, error, retry } = useSearch({
    question: ['quotes', 'options', what],
    text,
    search,
    enabled: open,
    logAs: `${what} search failed:`,
  });
  const failed = !!error;
  const pick = (option: Option | null) => {
    setText('');
    onPick(option);
  };

  const nothing = searching ? (
    <Loading />
  ) : failed ? (
    <Notice
      icon="cloud-offline-outline"
      title="Search failed"
      message="Check your network and try again."
      actionLabel="Retry"
      onAction={retry}
    />
  ) : (
    <Notice icon="search-outline" title={`No ${what.toLowerCase()}s found`} />
  );

  return (
    <Modal visible={open} animationType="slide" statusBarTranslucent onRequestClose={onClose}>
      <Paper>
        <KeyboardAvoidingView behavior="padding" style={[styles.sheet, { paddingTop: insets.top + 12 }]}>
          <View style={styles.head}>
            <Text accessibilityRole="header" style={styles.title}>
              Select {what}
            </Text>
            <Pressable accessibilityRole="button" accessibilityLabel="Close" hitSlop={12} onPress={onClose}>
              <Ionicons name="close" size={24} color={theme.colors.text.primary} />
            </Pressable>
          </View>
          <SearchField
            autoFocus
            accessibilityLabel={placeholder}
            placeholder={placeholder}
            value={text}
            onChangeText={setText}
            containerStyle={styles.search}
          />
          <FlatList
            // The view around it sets its own bottom padding, for the keyboard.
            style={{ marginBottom: insets.bottom }}
            data={found}
            keyExtractor={({ id }) => id}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={styles.rows}
            ListHeaderComponent={
              <>
                {failed && found.length > 0 && (
                  <Row onPress={retry}>
                    <Text style={styles.failed}>The search failed, these rows are older. Retry</Text>
                  </Row>
                )}
                {noneLabel && (
                  <Row onPress={() => pick(null)}>
                    <Text style={[styles.name, styles.none]}>{noneLabel}</Text>
                  </Row>
                )}
              </>
            }
            ListEmptyComponent={nothing}
            renderItem={({ item }) => (
              <Row onPress={() => pick(item)}>
                {renderOption ? renderOption(item) : <Text style={styles.name}>{item.name}</Text>}
              </Row>
            )}
          />
        </KeyboardAvoidingView>
      </Paper>
    </Modal>
  );
}

const Row = ({ onPress, children }: { onPress: () => void; children: ReactElement }) => (
  <Pressable
    accessibilityRole="button"
    onPress={onPress}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
  >
    {children}
  </Pressable>
);

const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: theme.colors.neutral.white },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
  title: { fontSize: 18, fontWeight: theme.fontWeight.bold, color: theme.colors.text.primary },
  search: { margin: 16, marginBottom: 8 },
  rows: { flexGrow: 1, paddingBottom: 24 },
  row: {
    minHeight: 52,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderBottomWidth: 1,
    borderBottomColor: theme.colors.neutral.card,
  },
  name: { fontSize: theme.fontSize.base, color: theme.colors.text.primary },
  failed: { fontSize: theme.fontSize.sm, color: theme.colors.semantic.danger },
  none: { color: theme.colors.text.muted },
  pressed: { backgroundColor: theme.colors.neutral.card },
});
