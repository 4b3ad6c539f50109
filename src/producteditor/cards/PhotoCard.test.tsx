/*
 * Tests the order in which a chosen photo and its smaller copy reach `setPhoto`. The mocked
 * manipulator holds each copy back until the test releases it, so the test can choose another
 * photo in between.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { launchImageLibraryAsync } from 'expo-image-picker';
import type { SetStateAction } from 'react';
import { showAlert } from '@/ui/asking/alerts';
import { PhotoCard } from './PhotoCard';

jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');
jest.mock('@/ui/asking/alerts', () => ({ showAlert: jest.fn() }));

/** Each makes the smaller copy of the next photo. */
const mockCopies: (() => void)[] = [];
jest.mock('expo-image-manipulator', () => ({
  SaveFormat: { JPEG: 'jpeg' },
  ImageManipulator: {
    manipulate(uri: string) {
      // Stays pending until the queued function is called, which then gives "small sofa" for
      // "sofa".
      const saveAsync = () =>
        new Promise((resolve) => mockCopies.push(() => resolve({ uri: `small ${uri}` })));
      // `resize` returns the same object, so calls can be chained as in the real library.
      const resizing = {
        resize: () => resizing,
        renderAsync: async () => ({ saveAsync, release() {} }),
        release() {},
      };
      return resizing;
    },
  },
}));

async function choose(uri: string, width: number) {
  const assets = [{ uri, width, height: width, mimeType: 'image/jpeg' }];
  jest.mocked(launchImageLibraryAsync).mockResolvedValueOnce({ canceled: false, assets });
  fireEvent.press(screen.getByRole('button'));
  // The card offers its choices in an alert, so the test presses the button found in the latest
  // one.
  const [, , ways = []] = jest.mocked(showAlert).mock.lastCall ?? [];
  await act(async () => ways.find(({ text }) => text === 'Choose from Library')?.onPress?.());
}

test('a large photo counts before its smaller copy is made, which never replaces one that was chosen since', async () => {
  let photo: string | null = null;
  const setPhoto = (next: SetStateAction<string | null>) => {
    // Accepts a function as React's setter does, so an update can look at the current photo first.
    photo = typeof next === 'function' ? next(photo) : next;
  };
  render(<PhotoCard image={null} setPhoto={setPhoto} />);
  const makeCopy = () => act(async () => mockCopies.shift()?.());
  await choose('sofa', 4000);
  expect(photo).toBe('sofa');
  await makeCopy();
  expect(photo).toBe('small sofa');
  await choose('table', 4000);
  await choose('chair', 800);
  // Releases the copy of "table", the oldest one waiting, after "chair" was chosen.
  await makeCopy();
  expect(photo).toBe('chair');
});
