/*
 * Shows the papers of a receipt and offers two ways to add one: attaching a file under the chosen
 * document type, or linking a scan that is already stored. `Papers` lists the attached files
 * without the photos, then the linked scan, then the controls. `ScannedPicker` is mounted with it
 * and opens through `pickerVisible`. Both share the `evidence` object, which holds the state and
 * carries out the actions: `link(document)` sets the linked scan and `link(null)` removes it.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, ScrollView, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { IconButton } from '@/ui/buttons/IconButton';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DEEP_RED, TEAL } from '@/ui/cards/inks';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import type { IconName } from '@/ui/iconName';
import { Button } from '@/ui/kit';
import { ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { dotted } from '@/ui/words';
import { getGRNDocumentTypeLabel } from '../../receipts/evidence';
import { getLinkableScannedDocuments, type ScannedDocument, sourceOf } from '../../receipts/scannedDocuments';
import { fileSize, isPhoto } from '../requirements';
import type { Evidence } from '../useEvidence';

/**
 * The order here is the order of the chips. `as const` keeps the literal values, so the options
 * are typed as these document types and not as plain strings.
 */
const GRN_EVIDENCE_DOCUMENT_TYPES = [
  'delivery_slip',
  'invoice',
  'packing_list',
  'quality_certificate',
  'other',
] as const;
/**
 * Built once when the module loads, so the labels are not worked out again on each render.
 */
const TYPE_OPTIONS = GRN_EVIDENCE_DOCUMENT_TYPES.map((value) => ({
  value,
  label: getGRNDocumentTypeLabel(value),
}));
/** Highlights the linked document. The ground reaches into the card's margin, so that the texts keep their width. */
const LINKED = {
  marginHorizontal: -8,
  padding: 8,
  borderRadius: theme.radius.sm,
  backgroundColor: `${TEAL}1F`,
};
/**
 * Lets both buttons grow to share the row. The row may wrap, and a button that ends up on a line
 * of its own then fills it.
 */
const HALF = { flexGrow: 1, paddingHorizontal: 6 };

/**
 * Returns a suffix that brings its own separator, so callers append it without a check. A score of
 * 0.874 gives ' · 87%', and a `word` has to start with its own space. The comparison is with null,
 * not falsiness, so a score of 0 still shows as 0%.
 */
const confidence = ({ confidence_score }: ScannedDocument, word = '') =>
  confidence_score === null ? '' : ` · ${Math.round(confidence_score * 100)}%${word}`;

/**
 * The common row for attached files, the linked scan and the scans in the picker. What differs is
 * the right-hand end, passed as `children`: a button, a spinner or a plain icon.
 */
const FileRow = ({
  icon,
  name,
  nameLines,
  detail,
  children,
}: {
  icon: IconName;
  name: string;
  /**
   * Left out, the name may run over several lines. Only attached files limit it to one.
   */
  nameLines?: number;
  detail: string;
  children: ReactNode;
}) => (
  <View style={[cardStyles.row, { minHeight: 48 }]}>
    <Ionicons name={icon} size={22} color={TEAL} />
    <View style={cardStyles.texts}>
      <Text numberOfLines={nameLines} style={cardStyles.text}>
        {name}
      </Text>
      <Text style={cardStyles.detail}>{detail}</Text>
    </View>
    {children}
  </View>
);

/** In the evidence step: the delivery slips, invoices and other papers of a receipt, attached as files or linked from Documents. */
export function Papers({ evidence }: { evidence: Evidence }) {
  // `uploadingKind` covers photos too: while a photo is uploading the attach button is disabled,
  // but its spinner shows only for 'document'. `linkBusy` is separate, so a running upload does
  // not stop a scan from being linked, nor the other way round.
  const { documents, linkedDocument, linkBusy, uploadingKind } = evidence;
  return (
    <>
      {documents
        .filter((document) => !isPhoto(document))
        .map((paper) => (
          <FileRow
            key={paper.id}
            icon="document-text-outline"
            name={paper.file_name}
            nameLines={1}
            detail={`${getGRNDocumentTypeLabel(paper.document_type)} · ${fileSize(paper.file_size)}`}
          >
            <IconButton
              look="soft"
              label={`Open ${paper.file_name}`}
              icon="eye-outline"
              color={TEAL}
              onPress={() => evidence.handleViewDocument(paper)}
            />
          </FileRow>
        ))}
      {linkedDocument && (
        <View style={LINKED}>
          <FileRow
            icon="scan-outline"
            name={linkedDocument.file_name}
            detail={dotted(
              sourceOf(linkedDocument),
              `Scanned document · linked from Documents${confidence(linkedDocument, ' confidence')}`,
            )}
          >
            {linkBusy ? (
              <ActivityIndicator color={DEEP_RED} />
            ) : (
              <IconButton
                look="soft"
                label="Unlink document"
                icon="close"
                color={DEEP_RED}
                onPress={() => evidence.link(null)}
              />
            )}
          </FileRow>
        </View>
      )}
      <ChoiceChips
        options={TYPE_OPTIONS}
        selected={evidence.documentType}
        onSelect={evidence.setDocumentType}
      />
      <View style={[cardStyles.row, { flexWrap: 'wrap' }]}>
        <Button
          variant="secondary"
          title="Attach document"
          icon="attach"
          loading={uploadingKind === 'document'}
          disabled={!!uploadingKind}
          style={HALF}
          onPress={evidence.handleAttachDocument}
        />
        <Button
          variant="secondary"
          title="Link scanned"
          icon="scan-outline"
          disabled={linkBusy}
          style={HALF}
          onPress={() => evidence.setPickerVisible(true)}
        />
      </View>
      <ScannedPicker evidence={evidence} />
    </>
  );
}

/** Links one document that the company has scanned already. */
function ScannedPicker({
  evidence: { companyId, pickerVisible, setPickerVisible, linkBusy, link },
}: {
  evidence: Evidence;
}) {
  // The company is part of the question, so that the list read for one company is not taken as the
  // answer for another.
  const linkable = useRead({
    question: ['receiving', 'scanned', companyId],
    // The picker is mounted even while hidden, so the read is tied to `pickerVisible` through
    // `enabled` and the list is not asked for until somebody opens the sheet.
    read: () => getLinkableScannedDocuments(companyId),
    enabled: pickerVisible,
    fresh: true,
  });
  // Used by the sheet itself and by the Close button. Pressing a scan calls only `link`, so hiding
  // the picker after a choice is not done here. While `linkBusy` is set the scans cannot be
  // pressed, which keeps a second choice from overtaking the first, but closing stays possible.
  const close = () => setPickerVisible(false);
  return (
    <BottomSheet visible={pickerVisible} title="Link a scanned document" onClose={close}>
      <ScrollView keyboardShouldPersistTaps="handled" style={{ maxHeight: 380 }}>
        <ReadView read={linkable} failedTitle="Could not load scanned documents">
          {(scanned) =>
            scanned.length ? (
              scanned.map((document) => (
                <Pressable
                  key={document.id}
                  accessibilityRole="button"
                  disabled={linkBusy}
                  onPress={() => link(document)}
                >
                  <FileRow
                    icon="document-text-outline"
                    name={document.file_name}
                    detail={dotted(
                      sourceOf(document),
                      `${document.document_type?.replaceAll('_', ' ') || 'unknown'} · ${document.status}${confidence(document)}`,
                    )}
                  >
                    <Ionicons name="link" size={18} color={TEAL} />
                  </FileRow>
                </Pressable>
              ))
            ) : (
              <Text style={cardStyles.detail}>
                No linkable scanned documents. Capture one in Documents → it appears here once processed
                (validated or extracted, not yet posted).
              </Text>
            )
          }
        </ReadView>
      </ScrollView>
      <Button variant="ghost" title="Close" onPress={close} />
    </BottomSheet>
  );
}
