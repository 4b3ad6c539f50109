import { route } from '@/app/navigation/route';

export const productEditorRoutes = {
  AddProduct: route<{ productId?: string } | undefined>(),
  EditProduct: route<{ productId: string }>(),
};
