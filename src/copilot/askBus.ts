import { listenerSet } from '@/app/backend/listeners';

const questions = listenerSet<[question: string]>();

/** Opens the assistant with this question typed in; the user sends it. */
export const requestCopilotAsk = questions.tell;

export const subscribeCopilotAsk = questions.subscribe;
