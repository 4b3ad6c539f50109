import { Switch, type SwitchProps } from 'react-native';
import { theme } from '../theme';

/** A browser colours the knob of a switch that is on by a property of its own. */
const browserKnob = { activeThumbColor: theme.colors.neutral.white };

/** The phone's switch in the app's colours. */
export const Toggle = (props: SwitchProps) => (
  <Switch
    trackColor={{ false: theme.colors.text.disabled, true: theme.colors.brand.primary }}
    thumbColor={theme.colors.neutral.white}
    {...browserKnob}
    {...props}
  />
);
