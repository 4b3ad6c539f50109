/*
 * Plays the phone's keyboard by emitting its events, then reads the bottom padding that the
 * components give themselves. Nothing is laid out in a test, so sizes and insets are handed in,
 * and the expected numbers follow from them.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, StyleSheet, Text, TextInput } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { BottomSheet } from '../asking/BottomSheet';
import { AboveKeyboard } from './AboveKeyboard';
import { BottomActionBar } from './FloatingHeader';

/**
 * `screenY` is the keyboard's upper edge, so a smaller number means a taller keyboard.
 */
const tell = (event: string, screenY: number) =>
  act(async () => void DeviceEventEmitter.emit(event, { endCoordinates: { screenY } }));

async function showPage() {
  render(
    <AboveKeyboard testID="page">
      <TextInput testID="field" />
    </AboveKeyboard>,
  );
  const page = screen.getByTestId('page');
  const layout = { x: 0, y: 0, width: 390, height: 844 };
  // The page's lower edge becomes 844, from which the padding is reckoned. `KeyboardAvoidingView`
  // calls `persist` on the event, hence the stub.
  await act(() => fireEvent(page, 'layout', { persist() {}, nativeEvent: { layout } }));
  return page;
}

test('the room for the keyboard is free again once it closes, though Android reports an area without the system bars', async () => {
  const page = await showPage();
  const roomAfter = async (event: string, screenY: number) => {
    await tell(event, screenY);
    return page.props.style.paddingBottom;
  };
  expect(await roomAfter('keyboardDidShow', 544)).toBe(300);
  // 844 − 764 would leave a strip of 80 if the closing event were still reckoned with.
  expect(await roomAfter('keyboardDidHide', 764)).toBe(0);
  expect(await roomAfter('keyboardDidShow', 544)).toBe(300);
});

test('a page that opens while the keyboard is up makes room for it once a field there takes the cursor', async () => {
  await tell('keyboardDidShow', 544);
  const page = await showPage();
  // The event came before the page was there to listen.
  expect(page.props.style.paddingBottom).toBe(0);
  await act(async () => void fireEvent(screen.getByTestId('field'), 'focus'));
  expect(page.props.style.paddingBottom).toBe(300);
  await tell('keyboardDidHide', 764);
  // With the keyboard gone there are no metrics to repeat, so the focus changes nothing.
  await act(async () => void fireEvent(screen.getByTestId('field'), 'focus'));
  expect(page.props.style.paddingBottom).toBe(0);
});

// Room at rest, then while typing. The bar takes the larger of the inset and 12: 48 at first, 12
// once the keyboard covers the inset.
test.each([
  ['sheet', BottomSheet, 64, 16],
  ['bar', BottomActionBar, 48, 12],
])(
  "the last button of a %s keeps clear of the phone's own buttons, unless the keyboard covers those",
  async (_, Part, usual, typing) => {
    const frame = { x: 0, y: 0, width: 360, height: 800 };
    const insets = { top: 24, bottom: 48, left: 0, right: 0 };
    render(
      <SafeAreaProvider initialMetrics={{ frame, insets }}>
        <Part onClose={jest.fn()}>
          <Text>Save</Text>
        </Part>
      </SafeAreaProvider>,
    );
    const roomAfter = async (event: string) => {
      await act(async () => void DeviceEventEmitter.emit(event, { endCoordinates: { screenY: 500 } }));
      let room = 0;
      // Adds up the padding of all native views around the button. Components are skipped, as they
      // would count a style again that they hand down.
      for (let part = screen.getByText('Save').parent; part; part = part.parent)
        if (typeof part.type === 'string') room += StyleSheet.flatten(part.props.style)?.paddingBottom ?? 0;
      return room;
    };
    expect(await roomAfter('keyboardDidHide')).toBe(usual);
    expect(await roomAfter('keyboardDidShow')).toBe(typing);
    expect(await roomAfter('keyboardDidHide')).toBe(usual);
  },
);
