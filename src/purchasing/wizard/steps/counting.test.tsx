/*
 * Checks that changing one quantity draws only the field of that line, through both the counting
 * step and the split step. The real wizard and steps run on a draft of three lines, and a wrapper
 * around `NumberField` notes the label of each field as it is drawn.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReceiveFlowData } from '../flowData';
import { useWizard } from '../useWizard';
import { ScanFooter, ScanStep } from './ScanStep';
import { VerifyFooter, VerifyStep } from './VerifyStep';

/**
 * Jest moves the `jest.mock` calls above the other code and lets their factories use outer
 * variables only if the name begins with `mock`.
 */
const mockDrawn: unknown[] = [];
jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');
jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/ui/fields/NumberField', () => {
  const { NumberField } = jest.requireActual('@/ui/fields/NumberField');
  return {
    NumberField(props: { accessibilityLabel: string }) {
      mockDrawn.push(props.accessibilityLabel);
      // Calls the real field as a function, so it behaves as usual and its hooks run inside this
      // wrapper.
      return NumberField(props);
    },
  };
});

const line = (name: string) => ({ id: name, product_id: name, product: { name }, quantity: 10 });
/**
 * Holds just the fields this test needs, hence the cast through `unknown`.
 */
const DRAFT = {
  grn: { id: 'receipt' },
  poItems: ['Chair', 'Sofa', 'Table'].map(line),
  existingItems: [],
  documents: [],
} as unknown as ReceiveFlowData;

function Receipt() {
  const wizard = useWizard('oasis', 'tariq', DRAFT);
  const [Step, Footer] = wizard.step === 1 ? [ScanStep, ScanFooter] : [VerifyStep, VerifyFooter];
  return (
    <>
      <Step wizard={wizard} />
      <Footer wizard={wizard} />
    </>
  );
}

const button = (name: string) => screen.getByRole('button', { name });
const quantity = (name: string) => screen.getByLabelText(name).props.value;

test('"+", "−" and a typed number draw no other line anew', () => {
  render(<Receipt />);
  for (const all of screen.getAllByText('Receive all 10')) fireEvent.press(all);
  // Empties the array in place, because the wrapper keeps pushing to this same one. The `Set`
  // drops repeats, so a field that is drawn twice by one change counts once.
  const drawnBy = (change: () => void) => {
    mockDrawn.length = 0;
    act(change);
    return [...new Set(mockDrawn)];
  };
  const press = (name: string) => () => fireEvent.press(button(name));

  expect(drawnBy(press('Less Received of Sofa'))).toEqual(['Received of Sofa']);
  expect(quantity('Received of Sofa')).toBe('9');
  expect(drawnBy(press('More Received of Sofa'))).toEqual(['Received of Sofa']);
  expect(quantity('Received of Sofa')).toBe('10');

  const type = (text: string) => () => fireEvent.changeText(screen.getByLabelText('Received of Chair'), text);
  // The second character is the letter "o", which makes the text unreadable and disables the
  // button. The "9" after it makes the field valid again.
  expect(drawnBy(type('1o'))).toEqual(['Received of Chair']);
  expect(button('VERIFY ITEMS')).toBeDisabled();
  expect(drawnBy(type('9'))).toEqual(['Received of Chair']);

  fireEvent.press(button('VERIFY ITEMS'));
  // The accepted quantity starts out as the received 9. Sofa then goes from 10 accepted to 9,
  // which leaves 1 rejected.
  expect(quantity('Accepted of Chair')).toBe('9');
  expect(drawnBy(press('Less Accepted of Sofa'))).toEqual(['Accepted of Sofa']);
  expect(screen.getByText('Rejected: 1')).toBeTruthy();
});
