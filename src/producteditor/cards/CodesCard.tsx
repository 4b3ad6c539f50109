/*
 * Edits the barcode and the SKU, each with a button beside it. The scan button asks for the camera
 * first and mounts the scanner only once that is granted. What it reads goes to the form's
 * `takeBarcode`, while the other button has the form make a new SKU.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { askForCamera } from '@/platform/camera/cameraPermission';
import { showAlert } from '@/ui/asking/alerts';
import { IconButton } from '@/ui/buttons/IconButton';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { BarcodeScanner } from './BarcodeScanner';
import { type CardProps, FormInput } from './fields';

export function CodesCard({ form }: Pick<CardProps, 'form'>) {
  const [scanning, setScanning] = useState(false);

  // A request that fails counts as a refusal, so the user gets the same message and no rejection
  // is left unhandled.
  async function scan() {
    if ((await askForCamera().catch(() => 'refused')) === 'granted') setScanning(true);
    else showAlert('Permission Required', 'Camera permission is needed to scan barcodes');
  }

  // Shared by both inputs. Codes must stay as typed, without capitals or corrections put in by the
  // keyboard.
  const code = { form, autoCapitalize: 'none', autoCorrect: false, containerStyle: cardStyles.fill } as const;
  return (
    <DetailCard title="Barcode / SKU">
      <View style={cardStyles.row}>
        <FormInput {...code} field="barcode" placeholder="Scan or enter barcode" />
        <IconButton look="solid" icon="scan" label="Scan barcode" onPress={() => void scan()} />
      </View>
      <View style={cardStyles.row}>
        <FormInput {...code} field="sku" placeholder="SKU (auto-generated)" />
        <IconButton look="solid" icon="refresh" label="Make a new SKU" onPress={form.sku.refresh} />
      </View>
      <Text style={[cardStyles.small, { fontStyle: 'italic' }]}>
        Format: VENDOR-CAT-SUB-DATE-QTY-XX## (e.g. TRNVK-TBL-FFC-250326-10-OT01)
      </Text>
      {scanning && <BarcodeScanner onRead={form.takeBarcode} onClose={() => setScanning(false)} />}
    </DetailCard>
  );
}
