import { route } from '@/app/route';

export const productEditorRoutes = {
  AddProduct: route<{ productId?: string } | undefined>(),
  EditProduct: route<{ productId: string }>(),
};
