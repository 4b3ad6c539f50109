import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useState } from 'react';
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Camera } from '@/platform/camera/Camera';
import { showAlert } from '@/ui/asking/alerts';
import { Layer } from '@/ui/asking/Layer';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Button } from '@/ui/kit';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { FiguresFailed, NotReady } from '@/ui/read/ReadView';
import { BottomActionBar, FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { colors } from '@/ui/theme';
import { Viewfinder } from '../codes/Viewfinder';
import { inventoryStyles } from '../inventoryStyles';
import type { ListedProduct } from '../records';
import { ProductPicker } from './ProductPicker';
import { useProductScan } from './useProductScan';
import type { StockSubject } from './useStockSubject';

const ALL_FORMATS = ['qr', 'ean13', 'ean8', 'code128', 'code39', 'code93', 'upc_a', 'upc_e'] as const;

interface StockFormProps {
  title: string;
  failedTitle: string;
  scanLabel: string;
  subject: StockSubject;
  onProduct: (product: ListedProduct) => void;
  /** The lines under the chosen product's name. */
  productLines: string[];
  submit: ReactNode;
  children: ReactNode;
}

/** The frame of both stock forms: the choice of a product by list or camera, the form's own cards, and its button. */
export function StockForm({
  title,
  failedTitle,
  scanLabel,
  subject,
  onProduct,
  productLines,
  submit,
  children,
}: StockFormProps) {
  const leave = useLeaveScreen();
  const [isPicking, setPicking] = useState(false);
  const choose = (chosen: ListedProduct) => {
    setPicking(false);
    onProduct(chosen);
  };
  const scan = useProductScan(choose);
  const { product, waiting } = subject;

  if (waiting) {
    return (
      <NoticeScreen title={title} onBack={leave}>
        <NotReady read={waiting} loading="Loading..." failedTitle={failedTitle} />
      </NoticeScreen>
    );
  }

  return (
    <FloatingScreen
      title={title}
      onBack={leave}
      actions={<FloatingHeaderAction icon="barcode-outline" label="Scan barcode" onPress={scan.start} />}
    >
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={contentInset}
          >
            {subject.failed && <FiguresFailed read={subject.failed} />}
            <View style={inventoryStyles.cards}>
              <DetailCard
                title="Select Product"
                action={
                  <Button
                    title={scanLabel}
                    icon="scan-outline"
                    variant="ghost"
                    size="sm"
                    style={styles.link}
                    onPress={scan.start}
                  />
                }
              >
                <Pressable
                  accessibilityRole="button"
                  onPress={() => setPicking(true)}
                  style={[styles.product, !product && styles.prompt]}
                >
                  <Ionicons name="cube-outline" size={24} color={colors.brand.primary} />
                  <View style={inventoryStyles.fill}>
                    {product && <Text style={inventoryStyles.strong}>{product.name}</Text>}
                    <Text style={inventoryStyles.plain}>
                      {product ? productLines.join('\n') : 'Tap to select a product or scan barcode'}
                    </Text>
                  </View>
                </Pressable>
                {scan.isLookingUp && (
                  <View style={inventoryStyles.row}>
                    <ActivityIndicator color={colors.brand.primary} />
                    <Text style={inventoryStyles.plain}>Looking up product...</Text>
                  </View>
                )}
              </DetailCard>
              {children}
            </View>
          </ScrollView>
          <BottomActionBar>{submit}</BottomActionBar>
          <ProductPicker
            visible={isPicking}
            chosenId={product?.id}
            onChoose={choose}
            onClose={() => setPicking(false)}
            onScan={() => {
              setPicking(false);
              scan.start();
            }}
          />
          {scan.isOpen && (
            <Layer onClose={scan.close}>
              <Camera
                style={styles.camera}
                formats={ALL_FORMATS}
                onCode={scan.isLookingUp ? undefined : ({ text }) => void scan.lookUp(text)}
                onError={() => {
                  scan.close();
                  showAlert('Error', 'The camera could not be started');
                }}
              />
              <Viewfinder
                title="Scan Product Barcode"
                hint="Align barcode within the frame"
                onClose={scan.close}
              />
            </Layer>
          )}
        </>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  link: { paddingHorizontal: 0 },
  product: {
    ...inventoryStyles.row,
    gap: 12,
    padding: 12,
    borderRadius: 12,
    backgroundColor: colors.neutral.surface,
  },
  prompt: { paddingVertical: 20, borderWidth: 1, borderStyle: 'dashed', borderColor: colors.text.muted },
  camera: { flex: 1, backgroundColor: '#000000' },
});
