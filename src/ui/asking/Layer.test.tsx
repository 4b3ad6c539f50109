/*
 * Checks what a screen reader can press on a layer's ground, and which taps are swallowed around
 * its opening and closing. The second test takes one tree from closed to open and back, with tap
 * times that build on each other, so its steps can't be reordered.
 */
import { render, screen } from '@testing-library/react-native';
import { Text, View } from 'react-native';
import { isLateTap } from '../lateTaps';
import { tap } from '../testTap';
import { Backdrop, Layer } from './Layer';

// For focus, `Backdrop` sets only `tabIndex`; the real `View` turns it into the `focusable` read
// below, 0 into true and -1 into false.
jest.unmock('react-native/Libraries/Components/View/View');

// Android hands a screen reader's press only to what is focusable. For anything else it taps the middle of the screen.
test("the ground behind a sheet takes a screen reader's press where it closes the sheet", () => {
  render(<Backdrop onPress={jest.fn()} />);
  expect(screen.getByLabelText('Close').props).toMatchObject({ accessible: true, focusable: true });
  render(<Backdrop />);
  expect(screen.root.props).toMatchObject({ accessible: false, focusable: false });
});

test('a second tap presses nothing where a layer has come up or closed since the first, unless it is late or elsewhere', () => {
  const press = jest.fn();
  const app = (visible: boolean) => (
    <View onStartShouldSetResponderCapture={isLateTap}>
      <Text onPress={press}>Add</Text>
      <Layer visible={visible} onClose={jest.fn()}>
        <Text onPress={press}>Approve</Text>
      </Layer>
    </View>
  );
  const pressed = (button: string, timestamp: number, pageX?: number) => {
    press.mockClear();
    tap(screen.getByText(button), timestamp, pageX);
    return press.mock.calls.length > 0;
  };
  const { rerender } = render(app(false));
  expect(pressed('Add', 1000)).toBe(true);
  expect(pressed('Add', 1150)).toBe(true);
  rerender(app(true));
  expect(pressed('Approve', 1300)).toBe(false);
  expect(pressed('Approve', 1450)).toBe(false);
  // This is 450 ms after the tap at 1150. The wait doesn't start anew at a refused tap, or the one
  // at 1450 would hold this one back too.
  expect(pressed('Approve', 1600)).toBe(true);
  rerender(app(false));
  expect(pressed('Add', 1750)).toBe(false);
  expect(pressed('Add', 1750, 60)).toBe(true);
});
