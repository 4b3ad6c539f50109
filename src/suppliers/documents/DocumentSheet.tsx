/*
 * Holds the form that describes a file already chosen and then uploads it. The file arrives as the
 * sheet's subject, so the sheet cannot be open without one. The typed fields are owned by the
 * caller and passed in, which lets them outlast the sheet. Saving hands file and fields to
 * `fileDocument`, and the fields are cleared once that succeeds.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import type { ChosenDocument } from '@/platform/files/pickers';
import type { OpenSheet } from '@/ui/asking/useSheet';
import { cardStyles } from '@/ui/cards/cardStyles';
import { TextField } from '@/ui/fields/TextField';
import type { NewRecord } from '@/ui/saving/useNewRecord';
import { theme } from '@/ui/theme';
import { KindField } from '../relations/KindField';
import { RelationSheet } from '../relations/RelationSheet';
import type { Fields } from '../relations/useFields';
import { type DocumentForm, documentProblem, sizeText } from './documentRules';
import { DOCUMENT_TYPES, documentTypeOf } from './documentTypes';
import { fileDocument } from './fileDocument';

interface DocumentSheetProps {
  supplierId: string;
  /**
   * The subject is the chosen file, and unlike in the address and contact sheets it is not null.
   */
  sheet: OpenSheet<ChosenDocument>;
  entry: NewRecord;
  /**
   * The caller's state, shared with this sheet: typing here changes it, and closing the sheet does
   * not reset it.
   */
  fields: Fields<DocumentForm>;
}

export function DocumentSheet({
  supplierId,
  sheet: { subject: file, close },
  entry,
  fields,
}: DocumentSheetProps) {
  // `clear` runs only after `fileDocument` has resolved. When the upload fails, the fields keep
  // their text and can be sent again without retyping.
  const { form, set, text, clear } = fields;
  // No stored record or update function is passed, because this sheet only creates. The only check
  // is on the expiry date: empty or blank is accepted, while text that is not a readable day holds
  // a message. The document name may stay empty, and the heading and messages use the file's own
  // name.
  return (
    <RelationSheet
      title="Upload Document"
      saveLabel="Upload"
      problem={documentProblem(form)}
      entry={entry}
      what={`the document “${file.name}”`}
      input={form}
      create={(id) => fileDocument(supplierId, id, file, form).then(clear)}
      failure="Failed to upload document"
      onClose={close}
    >
      <View style={[cardStyles.row, styles.file]}>
        <Ionicons name="document-outline" size={28} color={theme.colors.brand.primary} />
        <View style={cardStyles.fill}>
          <Text numberOfLines={1} style={cardStyles.title}>
            {file.name}
          </Text>
          <Text style={cardStyles.small}>{sizeText(file.size)}</Text>
        </View>
      </View>
      <KindField
        label="Document Type"
        kinds={DOCUMENT_TYPES}
        kind={documentTypeOf(form.document_type)}
        onChange={(document_type) => set({ document_type })}
      />
      <TextField label="Document Name" placeholder="Enter a name for this document" {...text('name')} />
      <TextField label="Expiry Date (optional)" placeholder="YYYY-MM-DD" {...text('expiry_date')} />
      <TextField
        label="Description (optional)"
        placeholder="Additional information..."
        multiline
        {...text('description')}
      />
    </RelationSheet>
  );
}

/**
 * Sets the chosen file apart from the fields below it.
 */
const styles = StyleSheet.create({
  file: {
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.neutral.card,
  },
});
