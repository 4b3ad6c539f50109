/*
 * Tests the field from the outside: `open` renders it for one system and presses it, then the
 * tests play the picker's events and check what reaches `onChange`. On iOS the answer waits for
 * "Done" in the sheet, while on Android it comes straight from the dialog's callback.
 */
import DateTimePicker, { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Platform } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DateField } from './DateField';
import type { DateFieldProps } from './DateField.types';

const onChange = jest.fn();
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const wheels = () => screen.UNSAFE_getByType(DateTimePicker);
const hasWheels = () => !!screen.UNSAFE_queryByType(DateTimePicker);
const turnTo = (moment: Date) => fireEvent(wheels(), 'valueChange', {}, moment);

function open(os: 'ios' | 'android', field: Partial<DateFieldProps>) {
  // Must come before the press, since the field looks at the system when it is pressed.
  // `restoreAllMocks` puts the old value back.
  jest.replaceProperty(Platform, 'OS', os);
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <DateField label="Due" value={null} onChange={onChange} {...field} />
    </SafeAreaInsetsContext>,
  );
  press('Due');
}

afterEach(() => {
  jest.restoreAllMocks();
  // The tests compare the whole list of calls, so one left from an earlier test would fail them.
  jest.clearAllMocks();
});

describe('on iOS', () => {
  test.each([
    ['date', '2026-03-09', new Date(2026, 2, 9), new Date(2026, 3, 1, 23, 30), '2026-04-01'],
    ['time', '14:05', new Date(2000, 0, 1, 14, 5), new Date(2000, 0, 1, 7, 0), '07:00'],
  ] as const)(
    'a %s starts at the value and changes only with "Done"',
    (mode, value, start, turned, chosen) => {
      open('ios', { mode, value });
      expect(wheels().props).toMatchObject({ mode, value: start });
      turnTo(turned);
      expect(onChange).not.toHaveBeenCalled();
      press('Done');
      expect(onChange.mock.calls).toEqual([[chosen]]);
      expect(hasWheels()).toBe(false);
      expect(DateTimePickerAndroid.open).not.toHaveBeenCalled();
    },
  );

  test('"Cancel" forgets the turn', () => {
    open('ios', { value: '2026-03-09' });
    turnTo(new Date(2026, 5, 1));
    press('Cancel');
    expect(onChange).not.toHaveBeenCalled();
    // Opening again mounts new wheels, which start at the value and not at the forgotten turn to
    // June.
    press('Due');
    expect(wheels().props.value).toEqual(new Date(2026, 2, 9));
  });

  // The first two fields have no value, so the start is today, moved to the bound. In the third, 1
  // January lies before `min` and becomes 1 February.
  test.each([
    [{ min: '2999-01-05' }, '2999-01-05'],
    [{ max: '2001-01-05' }, '2001-01-05'],
    [{ value: '2026-01-01', min: '2026-02-01', max: '2026-03-01' }, '2026-02-01'],
  ])('wheels that were left alone answer a day within %j', (field, chosen) => {
    open('ios', field);
    press('Done');
    expect(onChange.mock.calls).toEqual([[chosen]]);
  });
});

test("on Android the phone's dialog is opened, within the bounds", () => {
  open('android', { value: '2026-03-09', min: '2026-03-01' });
  // The first argument of the first call: the options that the field gave the dialog.
  const [[dialog]] = (DateTimePickerAndroid.open as jest.Mock).mock.calls;
  expect(dialog).toMatchObject({ value: new Date(2026, 2, 9), minimumDate: new Date(2026, 2, 1) });
  dialog.onValueChange({}, new Date(2026, 2, 12));
  expect(onChange.mock.calls).toEqual([['2026-03-12']]);
  expect(hasWheels()).toBe(false);
});
