import { fireEvent, render, screen } from '@testing-library/react-native';
import { Modal, Text } from 'react-native';
import type { ReactTestInstance } from 'react-test-renderer';
import { Backdrop, Layer } from './Layer';

jest.unmock('react-native/Libraries/Components/View/View');

// Android hands a screen reader's press only to what is focusable. For anything else it taps the middle of the screen.
test("the ground behind a sheet takes a screen reader's press where it closes the sheet", () => {
  render(<Backdrop onPress={jest.fn()} />);
  expect(screen.getByLabelText('Close').props).toMatchObject({ accessible: true, focusable: true });
  render(<Backdrop />);
  expect(screen.root.props).toMatchObject({ accessible: false, focusable: false });
});

test('the second tap of a double tap presses nothing in the layer that has just come up, also when it comes up again', () => {
  const clock = jest.spyOn(performance, 'now');
  const approve = jest.fn();
  const layer = (visible: boolean) => (
    <Layer visible={visible} onClose={jest.fn()}>
      <Text onPress={approve}>Approve</Text>
    </Layer>
  );
  const { rerender } = render(layer(true));
  for (const shownAt of [10_000, 20_000]) {
    rerender(layer(false));
    rerender(layer(true));
    clock.mockReturnValue(shownAt);
    fireEvent(screen.UNSAFE_getByType(Modal), 'show');
    clock.mockReturnValue(shownAt + 250);
    tap(screen.getByText('Approve'));
    expect(approve).not.toHaveBeenCalled();
    clock.mockReturnValue(shownAt + 300);
    tap(screen.getByText('Approve'));
    expect(approve).toHaveBeenCalledTimes(1);
    approve.mockClear();
  }
});

/** As on a phone, whatever stands around a button is asked first whether it takes the touch. */
function tap(button: ReactTestInstance) {
  for (let around = button.parent; around; around = around.parent) {
    if (typeof around.type === 'string' && around.props.onStartShouldSetResponderCapture?.()) return;
  }
  fireEvent.press(button);
}
