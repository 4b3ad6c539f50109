/*
 * Checks that the button's place follows the safe-area frame and not the shorter window.
 */
import { renderHook } from '@testing-library/react-native';
import { Dimensions } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { BUTTON_CLEARANCE, BUTTON_SIZE } from '@/ui/screen/floatingButton';
import { useCorner } from './useCorner';

test('the button stands as far above the lower edge on phones whose window height lacks the system bars', () => {
  const [width, height, top, bottom] = [360, 800, 24, 48];
  // The window is 800 - 24 - 48 = 728 high, while the frame below has the full 800.
  Dimensions.set({ window: { width, height: height - top - bottom, scale: 3, fontScale: 1 } });
  const metrics = { frame: { x: 0, y: 0, width, height }, insets: { top, bottom, left: 0, right: 0 } };
  const { result } = renderHook(() => useCorner({ locked: false, onDrag: jest.fn() }), {
    wrapper: ({ children }) => <SafeAreaProvider initialMetrics={metrics}>{children}</SafeAreaProvider>,
  });
  // In JSON an animated value becomes its present number, which makes `y` readable here.
  const { y } = JSON.parse(JSON.stringify(result.current.position));
  expect(height - y - BUTTON_SIZE).toBe(bottom + BUTTON_CLEARANCE);
});
