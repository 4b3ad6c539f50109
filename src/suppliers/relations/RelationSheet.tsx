import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { Button } from '@/ui/kit';
import { useSingleRun } from '@/ui/useSingleRun';
import { changeRelation } from './relationChanges';

/** A supplier's sheets are left by this word, not by a cross. */
export const CancelButton = ({ onPress }: { onPress: () => void }) => (
  <Button title="Cancel" variant="ghost" size="sm" onPress={onPress} style={styles.cancel} />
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
    <BottomSheet firm onClose={onClose}>
      <SheetHead
        centred
        title={title}
        leading={<CancelButton onPress={onClose} />}
        action={<Button title={saveLabel} size="sm" loading={saving} onPress={handleSave} />}
      />
      <SheetBody>{children}</SheetBody>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  cancel: { paddingHorizontal: 0 },
});
