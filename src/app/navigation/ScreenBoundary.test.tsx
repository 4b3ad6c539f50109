import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { ScreenBoundary } from './ScreenBoundary';

jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');

let isBroken = true;
function Fragile() {
  if (isBroken) throw new Error('no such row');
  return <Text>All well</Text>;
}

test('a screen that throws says why, can be tried again, and is left by its header', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const navigation = { canGoBack: () => true, goBack: jest.fn() };
  render(
    <ScreenBoundary navigation={navigation}>
      <Fragile />
    </ScreenBoundary>,
  );
  fireEvent.press(screen.getByRole('button', { name: /^Back/ }));
  expect(navigation.goBack).toHaveBeenCalled();
  fireEvent.press(screen.getByRole('button', { name: 'Try Again' }));
  screen.getByText("This page can't be shown");
  screen.getByText(/no such row/);
  isBroken = false;
  fireEvent.press(screen.getByRole('button', { name: 'Try Again' }));
  screen.getByText('All well');
});
