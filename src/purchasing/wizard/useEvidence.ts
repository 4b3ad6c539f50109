/*
 * Keeps the photos and papers of a receipt and sends each one as soon as it is picked. Camera,
 * library and file chooser all lead through `send` to `uploadEvidence`, which remembers the file
 * until it is known to be stored, so a failed one can be sent again. Linking a scanned document is
 * a separate path with its own busy flag. Uploads and links do nothing until there is a receipt
 * id.
 */
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { chooseDocument, choosePhoto, takePhoto } from '@/platform/files/pickers';
import { openAddress } from '@/platform/links/openAddress';
import { showAlert } from '@/ui/asking/alerts';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import {
  type EvidenceFile,
  getGRNDocuments,
  getGRNDocumentUrl,
  uploadGRNDocument,
} from '../receipts/evidence';
import { linkScannedDocumentToGRN, type ScannedDocument } from '../receipts/scannedDocuments';
import type { GrnDocumentRecord, GrnDocumentType } from '../records';
import type { ReceiveFlowData } from './flowData';
import { isPhoto } from './requirements';

const PHOTO = { quality: 0.7 };

/**
 * Turns a failure into an alert, so the returned promise doesn't reject. `work` should be an async
 * function: an error thrown before it returns a promise would get past the `catch`.
 */
const telling = (title: string, work: () => Promise<unknown>) =>
  work().catch((error) => showAlert(title, messageOf(error)));

function nameOf(file: EvidenceFile) {
  // `toTimeString` begins with the local time, so the first 8 characters are for example
  // "14:05:09".
  const time = new Date(file.pickedAt ?? 0).toTimeString().slice(0, 8);
  return isPhoto(file) ? `the photo of ${time}` : `the document “${file.fileName}”`;
}

export type Evidence = ReturnType<typeof useEvidence>;

/** The photos and papers of a draft. They are stored at once, not with the submission. */
export function useEvidence(
  companyId: string,
  userId: string | null,
  receiptId: string | undefined,
  data: ReceiveFlowData,
) {
  // The loaded data is only the starting value. A later `data` doesn't replace what has been added
  // here.
  const [documents, setDocuments] = useState(data.documents);
  /** By document: the phone's own file where it has one, else the signed address. */
  const [pictures, setPictures] = useState(data.photoUrls);
  const [documentType, setDocumentType] = useState<GrnDocumentType>('delivery_slip');
  /** A file that was picked and is not known to be stored. */
  const [picked, setPicked] = useState<EvidenceFile | null>(null);
  const { record, saving } = useNewRecord();
  // Needs both: after a failed upload `picked` is still set, but nothing is being sent any more.
  const uploadingKind = saving && picked ? (isPhoto(picked) ? 'photo' : 'document') : null;
  const [linkedDocument, setLinkedDocument] = useState(data.linkedDocument);
  const [pickerVisible, setPickerVisible] = useState(false);

  async function uploadEvidence(file: EvidenceFile) {
    if (!receiptId) return;
    // Set before the write, so that the file is still at hand for `unsent` if the write fails.
    setPicked(file);
    // A plain variable, because a state set in `saved` couldn't be read later in this same run.
    let isSaved = false;
    await record({
      what: nameOf(file),
      // `id` stands after the spread, so the one given by `record` wins over any in the file.
      write: (id) => uploadGRNDocument(companyId, userId, { ...file, id, goods_receipt_id: receiptId }),
      saved(document) {
        isSaved = true;
        setPicked(null);
        // Puts the document first and removes an entry with the same id. Such an entry exists if
        // the list was fetched again after a try whose answer was lost: [photo, slip] stays two
        // entries, not three.
        setDocuments((held) => [document, ...held.filter(({ id }) => id !== document.id)]);
        // The phone's own file can be shown at once, without asking for a signed address.
        setPictures((held) => ({ ...held, [document.id]: file.fileUri }));
      },
      refusal: (error) => ['Upload failed', messageOf(error)],
    });
    // The file of an earlier try may have been stored although no answer came.
    if (!isSaved) await getGRNDocuments(companyId, receiptId).then(setDocuments, () => {});
  }

  // The time is stamped here and not in `uploadEvidence`, so a file that is sent again keeps its
  // first time and with it its name.
  const send = (file: Omit<EvidenceFile, 'pickedAt'>) => uploadEvidence({ ...file, pickedAt: Date.now() });

  async function fromCamera() {
    const { permission, address } = await takePhoto(PHOTO);
    if (permission !== 'granted')
      showAlert('Permission required', 'Camera permission is needed to photograph the goods.');
    return address;
  }

  // Returns the handler for an alert button and doesn't start picking itself. If `pick` gives no
  // address, nothing is sent and no error is shown.
  const addPhoto = (pick: () => Promise<string | null>) => () =>
    telling('Photo capture failed', async () => {
      const fileUri = await pick();
      if (fileUri) await send({ document_type: 'photo', fileUri });
    });

  /** Null takes the link away. */
  const [link, linkBusy] = useSingleRun(async (document: ScannedDocument | null) => {
    if (!receiptId) return;
    const word = document ? 'link' : 'unlink';
    try {
      await linkScannedDocumentToGRN(companyId, receiptId, document?.id ?? null);
    } catch (error) {
      // Returns before the state changes, so after a failure the old link stays and the picker
      // remains as it was.
      return tellFailure(error, `Could not ${word} the document`);
    }
    setLinkedDocument(document);
    setPickerVisible(false);
  });

  return {
    ...{
      companyId,
      documents,
      pictures,
      documentType,
      uploadingKind,
      linkedDocument,
      linkBusy,
      pickerVisible,
    },
    ...{ setDocumentType, setPickerVisible, link },
    /** For a file whose upload has ended without success. */
    unsent: picked && !saving ? { name: nameOf(picked), sendAgain: () => uploadEvidence(picked) } : null,
    handleAddPhoto: () =>
      showAlert('Photo of Goods', 'Add a photo of the received goods', [
        { text: 'Take Photo', onPress: addPhoto(fromCamera) },
        { text: 'Choose from Library', onPress: addPhoto(() => choosePhoto(PHOTO)) },
        { text: 'Cancel', style: 'cancel' },
      ]),
    // Images can be chosen here too. They are stored under the selected `documentType`, not as
    // "photo". A cancelled choice sends nothing.
    handleAttachDocument: () =>
      telling('Document attach failed', async () => {
        const file = await chooseDocument(['application/pdf', 'image/*']);
        if (!file) return;
        await send({
          document_type: documentType,
          fileUri: file.address,
          fileName: file.name,
          mimeType: file.mimeType,
        });
      }),
    // The address is asked for at each opening instead of being kept from an earlier one.
    handleViewDocument: ({ file_url }: GrnDocumentRecord) =>
      telling('Could not open document', async () => openAddress(await getGRNDocumentUrl(file_url))),
  };
}
