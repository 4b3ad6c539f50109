/*
 * Shows a fixed completion notice in place of three finished tools. The screens take no props and
 * load or save nothing; they differ only in the texts they hand to `RetiredTool`, which supplies
 * the layout and the way back.
 */
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';

/** The tools of the move from the earlier system have done their work. Their routes stay, since links may still name them. */
function RetiredTool({ message, ...header }: { title: string; subtitle?: string; message: string }) {
  // `header` is what remains without the message: the title and, where given, the subtitle.
  return (
    <NoticeScreen {...header} onBack={useLeaveScreen()}>
      <Notice icon="checkmark-circle-outline" title="Migration Complete" message={message} />
    </NoticeScreen>
  );
}

export const ProductMigrationScreen = () => (
  <RetiredTool
    title="Product Migration"
    message="The one-time product migration from the old ERP system to VORKA has been completed and this tool is no longer available."
  />
);

/**
 * The route table requires these screens by their export names, so a renamed one must be changed
 * there too.
 */
export const StockReconciliationScreen = () => (
  <RetiredTool
    title="Stock Reconciliation"
    subtitle="Old System → VORKA"
    message="Stock reconciliation between the old ERP system and VORKA is done and this tool is no longer available."
  />
);

export const SupplierMappingScreen = () => (
  <RetiredTool
    title="Supplier Mapping"
    subtitle="Map old suppliers → VORKA products"
    message="Supplier mapping from the old ERP system to VORKA is done and this tool is no longer available."
  />
);
