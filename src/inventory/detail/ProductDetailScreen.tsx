import { Text, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Button } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { FiguresFailed, NotReady, OutOfDate } from '@/ui/read/ReadView';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { inventoryStyles } from '../inventoryStyles';
import type { ProductWithStock } from '../records';
import { KitCard } from './KitCard';
import { HeroCard, HistoryCard, PricingCard, QrCard } from './ProductCards';
import { StockCard } from './StockCard';
import { shareProduct, useDeleteProduct, useProductDetail } from './useProductDetail';

export function ProductDetailScreen() {
  const productId = useRouteParams('ProductDetail')?.productId ?? '';
  const { navigate } = useAppNavigation();
  const { canView } = useAccess();
  const leave = useLeaveScreen();
  const { detail, kit, counts, refresh } = useProductDetail(productId);
  const header = { title: 'Product Details', onBack: leave };

  if (!detail.data) {
    return (
      <NoticeScreen {...header}>
        {detail.status === 'ready' ? (
          <Notice
            icon="alert-circle-outline"
            title="Product Not Found"
            actionLabel="Go Back"
            onAction={leave}
          />
        ) : (
          <NotReady read={detail} loading="Loading product..." failedTitle="Failed to load product details" />
        )}
      </NoticeScreen>
    );
  }

  const { product, stock } = detail.data;
  const actions = (
    <>
      <FloatingHeaderAction
        icon="share-outline"
        label="Share product"
        onPress={() => shareProduct(product)}
      />
      {canView('EditProduct', 'AddProduct') && (
        <FloatingHeaderAction
          icon="create-outline"
          label="Edit product"
          onPress={() => navigate('EditProduct', { productId })}
        />
      )}
    </>
  );
  return (
    <FloatingScreen {...header} actions={actions}>
      {(frame) => (
        <RefreshScroll {...frame} onRefresh={refresh}>
          <OutOfDate read={{ ...detail, retry: () => void refresh() }} />
          {!detail.error && <FiguresFailed read={counts} />}
          <View style={inventoryStyles.cards}>
            <HeroCard product={product} />
            {product.is_kit && <KitCard kit={kit} />}
            <QrCard product={product} />
            <PricingCard product={product} />
            <StockCard
              stock={stock}
              onAdjust={
                canView('StockAdjustment') ? () => navigate('StockAdjustment', { productId }) : undefined
              }
            />
            {!!product.description && (
              <DetailCard title="Description">
                <Text style={inventoryStyles.plain}>{product.description}</Text>
              </DetailCard>
            )}
            {counts.data && <HistoryCard counts={counts.data} />}
            <ProductActions product={product} />
          </View>
        </RefreshScroll>
      )}
    </FloatingScreen>
  );
}

function ProductActions({ product }: { product: ProductWithStock }) {
  const { navigate } = useAppNavigation();
  const { canView } = useAccess();
  const [askToDelete, isDeleting] = useDeleteProduct(product);
  const productId = product.id;
  return (
    <>
      <View style={inventoryStyles.pair}>
        {canView('StockAdjustment') && (
          <Button
            title="Add Stock"
            icon="add-circle-outline"
            style={inventoryStyles.half}
            onPress={() => navigate('StockAdjustment', { productId, mode: 'add' })}
          />
        )}
        {canView('StockTransfer') && (
          <Button
            title="Transfer"
            variant="secondary"
            icon="swap-horizontal"
            style={inventoryStyles.half}
            onPress={() => navigate('StockTransfer', { productId })}
          />
        )}
      </View>
      {canView('EditProduct', 'AddProduct') && (
        <Button
          title="Delete Product"
          variant="danger"
          icon="trash-outline"
          loading={isDeleting}
          onPress={askToDelete}
        />
      )}
    </>
  );
}
