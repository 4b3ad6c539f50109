import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { Button } from '@/ui/kit';
import { useSingleRun } from '@/ui/useSingleRun';
import { looks } from '../looks';
import { changeRelation } from './relationChanges';

interface SheetHeadProps {
  title: string;
  onCancel: () => void;
  children?: ReactNode;
}

export const SheetHead = ({ title, onCancel, children }: SheetHeadProps) => (
  <View style={styles.head}>
    <Button title="Cancel" variant="ghost" size="sm" onPress={onCancel} style={styles.cancel} />
    <Text accessibilityRole="header" style={[looks.title, styles.title]}>
      {title}
    </Text>
    <View style={styles.end}>{children}</View>
  </View>
);

interface RelationSheetProps {
  title: string;
  saveLabel?: string;
  /** What keeps the entries from being saved, if anything. */
  problem: string | null;
  save: () => Promise<unknown>;
  /** The words for a failure that brings none. */
  failure: string;
  onClose: () => void;
  children: ReactNode;
}

/** A form over a tab. It saves once at a time, and after a failure it stays as it was typed. */
export function RelationSheet({
  title,
  saveLabel = 'Save',
  problem,
  save,
  failure,
  onClose,
  children,
}: RelationSheetProps) {
  const [handleSave, saving] = useSingleRun(async () => {
    if (problem) showAlert('Validation', problem);
    else if (await changeRelation(save, failure)) onClose();
  });
  return (
    <BottomSheet visible firm onClose={onClose}>
      <SheetHead title={title} onCancel={onClose}>
        <Button title={saveLabel} size="sm" loading={saving} onPress={handleSave} />
      </SheetHead>
      <ScrollView contentContainerStyle={looks.stack} keyboardShouldPersistTaps="handled">
        {children}
      </ScrollView>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center' },
  cancel: { minWidth: 76, justifyContent: 'flex-start', paddingHorizontal: 0 },
  title: { flex: 1, textAlign: 'center' },
  end: { minWidth: 76 },
});
