import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { AboveKeyboard } from './AboveKeyboard';

test('the room for the keyboard is free again once it closes, though Android reports an area without the system bars', async () => {
  render(<AboveKeyboard testID="page" />);
  const page = screen.getByTestId('page');
  const layout = { x: 0, y: 0, width: 390, height: 844 };
  await act(() => fireEvent(page, 'layout', { persist() {}, nativeEvent: { layout } }));

  const roomAfter = async (event: string, screenY: number) => {
    await act(async () => void DeviceEventEmitter.emit(event, { endCoordinates: { screenY } }));
    return page.props.style.paddingBottom;
  };
  expect(await roomAfter('keyboardDidShow', 544)).toBe(300);
  expect(await roomAfter('keyboardDidHide', 764)).toBe(0);
  expect(await roomAfter('keyboardDidShow', 544)).toBe(300);
});
