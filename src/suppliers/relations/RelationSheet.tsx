import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { editsOf, withoutDefaults } from '@/app/backend/commit/edits';
import { messageOf } from '@/app/backend/failures';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { Button } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { replaceIfAgreed } from '@/ui/saving/replaceIfAgreed';
import type { NewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import { changeRelation, RELATIONS } from './relationChanges';

/** Closes a supplier's sheet, where other sheets have a cross. */
export const CancelButton = ({ onPress }: { onPress: () => void }) => (
  <Button title="Cancel" variant="ghost" size="sm" onPress={onPress} style={styles.cancel} />
);

interface RelationSheetProps<Input extends object, Row> {
  title: string;
  saveLabel?: string;
  /** Why the entries can't be saved yet, or null. */
  problem: string | null;
  /** Kept by the tab, so that closing the sheet after a lost answer and saving again makes no second row. */
  entry: NewRecord;
  /** See `useNewRecord`. */
  what: string;
  input: Input;
  create: (id: string) => Promise<unknown>;
  /** The row that is edited, in place of creating one. */
  stored?: Row | null;
  update?: (id: string, edits: Partial<NoInfer<Input>>, known?: Row) => Promise<unknown>;
  /** The words for a failure that brings none. */
  failure: string;
  onClose: () => void;
  children: ReactNode;
}

/** A form over a tab. It saves once at a time, and after a failure it stays as it was typed. */
export function RelationSheet<Input extends object, Row extends { id: string }>({
  title,
  saveLabel = 'Save',
  problem,
  entry,
  what,
  input,
  create,
  stored,
  update,
  failure,
  onClose,
  children,
}: RelationSheetProps<Input, Row>) {
  const [editsIn] = useState(() => editsOf(withoutDefaults(input, stored)));
  const [handleSave, saving] = useSingleRun(async () => {
    if (problem) return showAlert('Validation', problem);
    if (stored && update) {
      const edits = editsIn(input);
      const save = () => replaceIfAgreed(stored, (known) => update(stored.id, edits, known));
      const isDone = !Object.keys(edits).length || (await changeRelation(save, failure));
      return isDone && onClose();
    }
    const refusal = (error: unknown): [string, string] => ['Error', messageOf(error, failure)];
    await entry.record({ what, write: create, saved: onClose, refusal });
    void readAgain(RELATIONS);
  });
  return (
    <BottomSheet firm onClose={onClose}>
      <SheetHead
        centred
        title={title}
        leading={<CancelButton onPress={onClose} />}
        action={
          <Button
            title={saveLabel}
            size="sm"
            loading={saving || (!stored && entry.saving)}
            onPress={handleSave}
          />
        }
      />
      <SheetBody>{children}</SheetBody>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  cancel: { paddingHorizontal: 0 },
});
