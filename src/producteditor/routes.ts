import { route } from '@/app/navigation/route';

const screen = () => require('./AddProductScreen').AddProductScreen;

export const productEditorRoutes = {
  AddProduct: route<{ productId?: string } | undefined>({ screen }),
  EditProduct: route<{ productId: string }>({ screen }),
};
