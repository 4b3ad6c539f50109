import type { ComponentType } from 'react';
import type { Finisher } from '../backend/once/owedWork';

/** Who finishes each kind of work. Loaded only when some is owed. */
const FINISHERS: Record<string, Finisher> = {
  step: (work) => require('@/copilot/procedures/replay').finishStep(work),
};

/** The only doors from the start of the app to its subsystems. Each runs its code when it is first asked. */
export const signedInParts = {
  tabs: (): ComponentType => require('../navigation/TabNavigator').TabNavigator,
  procedureRunner: (): ComponentType => require('@/copilot/runner/SOPRunnerScreen').SOPRunnerScreen,
  assistantButton: (): ComponentType => require('@/copilot/button/CopilotFab').CopilotFab,
  finishers: FINISHERS,
};

export interface SignedInCode {
  /** Missing while they are on their way. */
  parts?: typeof signedInParts;
  /** Given when they could not be fetched. */
  retry?: () => void;
}
