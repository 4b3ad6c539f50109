/*
 * Checks that a tap reaches a button inside a refreshable scroll view, or in a dialog opened
 * within it, while the keyboard is open.
 */
import { render, screen } from '@testing-library/react-native';
import { PromptModal } from '../asking/PromptModal';
import { FilterChips } from '../list/FilterChips';
import { RefreshScroll } from './RefreshScroll';

const frame = {
  scrollProps: { onScroll() {}, scrollEventThrottle: 16, onLayout() {}, progressViewOffset: 0 },
  contentInset: { paddingTop: 0, paddingBottom: 0 },
};
const ignore = async () => {};

// Any scroll view around a button can keep the tap for itself, also one that lies under the button's dialog.
test.each(['Late', 'Confirm'])('a tap on "%s" counts while the keyboard is open', (name) => {
  render(
    <RefreshScroll {...frame} onRefresh={ignore}>
      <FilterChips chips={[{ key: 'late', label: 'Late' }]} selected="late" onSelect={ignore} />
      <PromptModal visible title="Quantity" confirmLabel="Confirm" onCancel={ignore} onConfirm={ignore} />
    </RefreshScroll>,
  );
  // Climbs from the label to the root and gathers the setting of each native scroll view on the
  // way. Equality with a set of one proves that at least one was found and that none differs.
  const taps = new Set();
  for (let view = screen.getByText(name).parent; view; view = view.parent)
    if (String(view.type) === 'RCTScrollView') taps.add(view.props.keyboardShouldPersistTaps);
  expect(taps).toEqual(new Set(['handled']));
});
