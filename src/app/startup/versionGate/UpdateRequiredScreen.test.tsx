import { fireEvent, render, screen } from '@testing-library/react-native';
import type { BlockedBuild } from './policy';
import { UpdateRequiredScreen } from './UpdateRequiredScreen';

// The real one throws at once for an empty address.
jest.mock('react-native/Libraries/Linking/Linking', () =>
  jest.requireActual('react-native/Libraries/Linking/Linking'),
);

test('an update without an address says that it could not be opened', async () => {
  const gate: BlockedBuild = {
    blocked: true,
    platform: 'android',
    installedBuild: 1,
    requiredBuild: 2,
    message: null,
    downloadUrl: '',
  };
  render(<UpdateRequiredScreen gate={gate} rechecking={false} recheck={() => {}} />);
  fireEvent.press(screen.getByText('Download update'));
  await screen.findByText(/^Could not open the link/);
});
