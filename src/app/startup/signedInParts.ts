import type { ComponentType } from 'react';

/** The only doors from the start of the app to its subsystems. Each runs its code when it is first asked. */
export const signedInParts = {
  tabs: (): ComponentType => require('../navigation/TabNavigator').TabNavigator,
  procedureRunner: (): ComponentType => require('@/copilot/runner/SOPRunnerScreen').SOPRunnerScreen,
  assistantButton: (): ComponentType => require('@/copilot/button/CopilotFab').CopilotFab,
};

export interface SignedInCode {
  /** Missing while they are on their way. */
  parts?: typeof signedInParts;
  /** Given when they could not be fetched. */
  retry?: () => void;
}
