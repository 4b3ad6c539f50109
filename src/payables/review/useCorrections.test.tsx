import { act, renderHook } from '@testing-library/react-native';
import type { DocumentUploadRecord } from '../records';
import { useCorrections } from './useCorrections';

test('a line is added after those that were read', () => {
  const extracted_data = { line_items: [{ description: 'Oak table' }, { description: 'Chair' }] };
  const document = { status: 'review', extracted_data } as DocumentUploadRecord;
  const { result } = renderHook(() => useCorrections(document));
  act(() => result.current.toggle());
  act(() => result.current.addLine());
  expect(result.current.data?.line_items).toMatchObject([...extracted_data.line_items, { description: '' }]);
});
