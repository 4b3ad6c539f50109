import type { SupplierInput } from '@/inventory/suppliers/supplierRecords';
import { createSupplier, isCodeTaken } from '@/inventory/suppliers/suppliers';
import { generateSupplierCode } from './supplierForm';

const TRIES = 8;

/**
 * Creates the supplier. Its code has three random digits, so when another supplier has the same code, it is created with a new
 * one.
 */
export async function createWithFreeCode(input: SupplierInput, id: string, onCode: (code: string) => void) {
  let { code } = input;
  for (let tries = 1; ; tries++) {
    try {
      return await createSupplier({ ...input, code }, id);
    } catch (error) {
      if (tries === TRIES || !isCodeTaken(error)) throw error;
      code = generateSupplierCode(input.supplier_type ?? '', input.name);
      onCode(code);
    }
  }
}
