import AsyncStorage from '@react-native-async-storage/async-storage';
import { clearDraft, loadDraft, saveDraft } from './draft';

const KEY = '@customer_create_draft';
const sara = { userId: 'sara', companyId: 'oasis' };
const hers = { ...sara, customerId: 'one', formData: { name: 'Lina' } };
const other = { ...sara, customerId: 'two', formData: { name: 'Noor' } };
const offered = async () => (await loadDraft(sara))?.formData.name;

beforeEach(() => saveDraft(hers));

test('a draft is offered only to its user in its company', async () => {
  expect(await loadDraft({ ...sara, userId: 'omar' })).toBeNull();
  expect(await loadDraft({ ...sara, companyId: 'meridian' })).toBeNull();
  expect(await offered()).toBe('Lina');
});

test('the latest form takes its place, and only its own customer removes it', async () => {
  await clearDraft('two');
  expect(await offered()).toBe('Lina');
  await saveDraft(other);
  await clearDraft('one');
  expect(await offered()).toBe('Noor');
});

test('a save under way does not bring a removed draft back', async () => {
  await Promise.all([saveDraft(hers), clearDraft('one')]);
  expect(await AsyncStorage.getItem(KEY)).toBeNull();
});

test.each([
  ['nearly a day old', JSON.stringify({ ...hers, savedAt: Date.now() - 86_000_000 }), 'Lina', true],
  ['a day old', JSON.stringify({ ...hers, savedAt: Date.now() - 86_400_000 }), undefined, false],
  ['without values', JSON.stringify({ ...sara, savedAt: Date.now() }), undefined, false],
  ['unreadable', '{', undefined, true],
])('a draft that is %s', async (_, text, name, stays) => {
  await AsyncStorage.setItem(KEY, text);
  expect([await offered(), !!(await AsyncStorage.getItem(KEY))]).toEqual([name, stays]);
});
