import type { ComponentType } from 'react';

/** What the start of the app needs of its subsystems. Each is loaded when it is first asked for; nothing else there may import them. */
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
