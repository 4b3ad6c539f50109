import { supabase } from '@/app/backend/client';
import { clearCapabilityPresentationCache, getCapabilityPresentation } from './capabilityPresentation';

jest.mock('@/app/backend/client', () => ({ supabase: { rpc: jest.fn() } }));
const rpc = supabase.rpc as jest.Mock;
const ask = (company = 'oasis') => getCapabilityPresentation(company, 'receive_goods');

beforeEach(() => {
  clearCapabilityPresentationCache();
  rpc.mockReset();
});
afterEach(() => jest.restoreAllMocks());

test('a loose declaration gets its shape', async () => {
  const evidence_requirements = [
    { kind: 'photo', required: 'true' },
    { kind: 'note', label: 'Note', required: true },
  ];
  rpc.mockResolvedValue({
    data: { capability: 'receive_goods', label: 7, entity_types: [1], evidence_requirements },
  });
  expect(await ask()).toMatchObject({
    label: 'receive_goods',
    screen_route: null,
    entity_types: ['1'],
    evidence_requirements: [
      { kind: 'photo', label: 'photo', required: false },
      { kind: 'note', label: 'Note', required: true },
    ],
  });
});

test.each([null, { capability: null, label: null }])(
  '"not declared" (%j) serves its own company for five minutes',
  async (none) => {
    const clock = jest.spyOn(Date, 'now').mockReturnValue(0);
    rpc.mockResolvedValueOnce({ data: none }).mockResolvedValue({ data: { capability: 'receive_goods' } });
    expect(await ask()).toBeNull();
    clock.mockReturnValue(299_999);
    expect(await ask()).toBeNull();
    expect(await ask('meridian')).not.toBeNull();
    clock.mockReturnValue(300_000);
    expect(await ask()).not.toBeNull();
  },
);

test.each([
  [{ error: { message: 'down' } }, 'down'],
  [{ data: { error: 'forbidden' } }, 'forbidden'],
  [{ data: '<html>' }, 'unexpected answer'],
])('%j is a failure, and is not kept', async (answer, reason) => {
  rpc.mockResolvedValueOnce(answer).mockResolvedValue({ data: { capability: 'receive_goods' } });
  await expect(ask()).rejects.toThrow(`Failed to resolve capability presentation: ${reason}`);
  expect(await ask()).not.toBeNull();
});
