import { render, screen } from '@testing-library/react-native';
import { Backdrop } from './Layer';

jest.unmock('react-native/Libraries/Components/View/View');

// Android hands a screen reader's press only to what is focusable. For anything else it taps the middle of the screen.
test("the ground behind a sheet takes a screen reader's press where it closes the sheet", () => {
  render(<Backdrop onPress={jest.fn()} />);
  expect(screen.getByLabelText('Close').props).toMatchObject({ accessible: true, focusable: true });
  render(<Backdrop />);
  expect(screen.root.props).toMatchObject({ accessible: false, focusable: false });
});
