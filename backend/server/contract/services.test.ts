/** @jest-environment ./backend/testing/environment.ts */

import { insert, sql } from '@backend/testing/rows';
import { createClient, type RealtimePostgresChangesPayload } from '@supabase/supabase-js';
import { newId } from '@/app/backend/ids';
import { setting } from '@/app/settings';
import { pictureAddress } from '../pictures/productPictures';

/**
 * Shared by all tests here except the one with a wrong key, which makes a client of its own.
 */
const client = createClient(setting('supabaseUrl'), setting('supabaseAnonKey'));

describe('row changes', () => {
  type Change = RealtimePostgresChangesPayload<Record<string, unknown>>;

  // A table reports its changes only through this trigger. It fires for each row after an insert
  // or update, so a deletion would go unheard.
  beforeAll(async () => {
    await sql('create table notices (id int primary key, user_id int, body text)');
    await sql(`create trigger note_change after insert or update on notices
      for each row execute function realtime.note_change()`);
  });
  afterAll(() => client.removeAllChannels());

  test('a channel hears of inserts and updates that its filter lets through', async () => {
    const heard: Change[] = [];
    const table = { schema: 'public', table: 'notices', filter: 'user_id=eq.2' };
    // Waiting for the first state matters: rows written before the channel is open could pass
    // unheard, and the loop below would then never end by itself.
    const state = await new Promise((resolve) => {
      client
        .channel('notices_2')
        .on('postgres_changes', { ...table, event: 'INSERT' }, (change: Change) => heard.push(change))
        .on('postgres_changes', { ...table, event: 'UPDATE' }, (change: Change) => heard.push(change))
        .subscribe(resolve);
    });
    expect(state).toBe('SUBSCRIBED');

    // A Postgres notification carries less than 8,000 bytes, so a row with this body can't travel
    // inside one.
    const long = 'x'.repeat(20_000);
    await insert('notices', [
      { id: 1, user_id: 1 },
      { id: 2, user_id: 2, body: long },
    ]);
    // Without a condition this changes both rows, so the filter has to hold back an update of user
    // 1 as well as an insert.
    await sql(`update notices set body = 'short'`);
    // Row 1 is written before row 2, so a change that slipped past the filter would show up in the
    // comparison.
    while (heard.length < 2) await new Promise((resolve) => setTimeout(resolve, 10));
    expect(heard.map(({ eventType, new: row }) => [eventType, row])).toEqual([
      ['INSERT', { id: 2, user_id: 2, body: long }],
      ['UPDATE', { id: 2, user_id: 2, body: 'short' }],
    ]);
  });

  test('a wrong key hears nothing', async () => {
    const stranger = createClient(setting('supabaseUrl'), 'guess');
    const state = await new Promise((resolve) => stranger.channel('any').subscribe(resolve));
    expect(state).toBe('CHANNEL_ERROR');
    // `afterAll` closes the channels of the shared client only.
    await stranger.removeAllChannels();
  });
});

test('a bucket keeps a file until it is removed, and shows it at a signed address only', async () => {
  const bucket = client.storage.from('documents');
  // The space in the path and the `é` in the content show that neither is altered on the way.
  const path = 'grn documents/1.txt';
  const bytes = new TextEncoder().encode('héllo').buffer;
  expect((await bucket.upload(path, bytes, { contentType: 'text/plain' })).error).toBeNull();
  // Without the upsert option a second upload is refused, and the first content is what the signed
  // address shows below.
  expect((await bucket.upload(path, new Blob(['again']))).error?.message).toBe('The resource already exists');

  const { data } = await bucket.createSignedUrl(path, 60);
  const shown = await fetch(data?.signedUrl ?? '');
  expect([shown.headers.get('content-type'), await shown.text()]).toEqual(['text/plain', 'héllo']);
  // One changed character at the end must be enough to close the address.
  expect((await fetch(data?.signedUrl.replace(/.$/, 'x') ?? '')).ok).toBe(false);

  expect((await bucket.remove([path])).data).toHaveLength(1);
  expect((await bucket.createSignedUrl(path, 60)).error?.message).toBe('Object not found');
  expect((await client.storage.from('nowhere').upload('a', bytes)).error?.message).toBe('Bucket not found');
});

test('a picture keeps its stored address, wherever the phone that sends it back has found it', async () => {
  const [id, stored] = [newId(), pictureAddress('sofa', '999999')];
  await insert('companies', [{ id, company_name: 'Oasis', logo_url: stored }]);
  const company = () => client.from('companies').select('logo_url').eq('id', id).single().throwOnError();
  const { logo_url } = (await company()).data;
  expect((await fetch(logo_url)).status).toBe(200);
  await client.from('companies').update({ logo_url }).eq('id', id).throwOnError();
  // Read straight from the table, because the client may be shown another address than the one
  // stored.
  expect(await sql('select logo_url from companies where id = $1', [id])).toEqual([{ logo_url: stored }]);
});
