import type { ComponentType } from 'react';

/**
 * The parts of the subsystems that the app's start needs. Each is loaded when it is first used. No other file of `startup/` may import a
 * subsystem, or the browser's first script would grow by it.
 */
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
