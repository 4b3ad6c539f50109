/*
 * Follows a picked photo and a data address through keeping, reading and deleting, in one test
 * whose steps build on each other.
 */
import { File, Paths } from 'expo-file-system';
import { deleteFile } from './deleteFile';
import { fileExists, keepFile } from './keptFiles';
import { readFile } from './readFile';

test('kept pictures outlive the cache until they are deleted', async () => {
  const picked = new File(Paths.cache, 'photo.JPG');
  picked.create();
  picked.write(new Uint8Array([7, 8]));
  const photo = await keepFile(picked.uri);
  const signature = await keepFile('data:image/png;base64,AAEC');
  // With the original gone, the bytes read below can only come from the kept copy. It also leaves
  // `keepFile` a missing source to reject at the end.
  picked.delete();

  expect([photo, signature]).toEqual([expect.stringMatching(/\.jpg$/), expect.stringMatching(/\.png$/)]);
  expect([...(await readFile(photo))]).toEqual([7, 8]);
  expect([...(await readFile(signature))]).toEqual([0, 1, 2]);
  await deleteFile(photo);
  expect([await fileExists(photo), await fileExists(signature)]).toEqual([false, true]);
  await expect(keepFile(picked.uri)).rejects.toThrow();
  await expect(keepFile('data:image/png;base64,')).rejects.toThrow('empty');
});
