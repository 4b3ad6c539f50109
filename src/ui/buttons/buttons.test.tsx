/*
 * Checks that three press controls behave alike: they ignore a press while busy or disabled, and
 * call their handler without arguments. A second test covers how `IconButton` reports being
 * enabled again after it was disabled.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { MessageInput } from '../fields/MessageInput';
import { Button } from '../kit';
import { IconButton } from './IconButton';

const COLORS = { text: '#FFF', hint: '#AAA', field: '#111', edge: '#222', send: '#00F' };

interface State {
  busy: boolean;
  disabled: boolean;
  onPress: () => void;
}

const CONTROLS = {
  Button: ({ busy, ...state }: State) => <Button title="Send" loading={busy} {...state} />,
  IconButton: (state: State) => <IconButton icon="feather:send" label="Send" {...state} />,
  // This control gets no `disabled` here; a text of nothing but white space puts it into that
  // state instead.
  MessageInput: ({ busy, disabled, onPress }: State) => (
    <MessageInput
      sendLabel="Send"
      colors={COLORS}
      value={disabled ? ' \n' : 'Hello'}
      busy={busy}
      onSend={onPress}
    />
  ),
};

test.each(Object.entries(CONTROLS))(
  '%s takes a press only when it is ready, and hands on no event',
  (_, Control) => {
    const onPress = jest.fn();
    // One handler serves all three rounds, and only the last, with neither state set, may reach
    // it.
    for (const state of [{ busy: true }, { disabled: true }, {}]) {
      render(<Control busy={false} disabled={false} onPress={onPress} {...state} />);
      fireEvent.press(screen.getByRole('button', { name: 'Send' }), { nativeEvent: {} });
    }
    // One call with an empty argument list: two calls would give `[[], []]`, and a passed event
    // would stand in the inner list.
    expect(onPress.mock.calls).toEqual([[]]);
  },
);

// A state that is left out stays as it is on Android.
test.each([false, undefined])('Android is told that an icon button is enabled again by %s', (disabled) => {
  const button = (state: { disabled?: boolean }) => (
    <IconButton icon="remove" label="Less" onPress={jest.fn()} {...state} />
  );
  render(button({ disabled: true }));
  expect(screen.getByRole('button').props.accessibilityState.disabled).toBe(true);
  // With `undefined` the parameter's default in `IconButton` has to supply the `false`.
  screen.rerender(button({ disabled }));
  expect(screen.getByRole('button').props.accessibilityState.disabled).toBe(false);
});
