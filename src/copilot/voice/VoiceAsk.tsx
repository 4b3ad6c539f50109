import { type Ref, useEffect, useImperativeHandle } from 'react';
import { useCopilotVoiceAsk } from './useCopilotVoiceAsk';
import { VoiceAskOverlay } from './VoiceAskOverlay';

export interface VoiceControls {
  begin(): Promise<void>;
  end(): Promise<void>;
}

interface VoiceAskProps {
  ref: Ref<VoiceControls>;
  onListening: (listening: boolean) => void;
  onOpenAssistant: () => void;
}

/** The button's spoken question. It stands apart so that no recorder is made before the button is first touched. */
export function VoiceAsk({ ref, onListening, onOpenAssistant }: VoiceAskProps) {
  const { begin, end, dismiss, listening, ...state } = useCopilotVoiceAsk();
  useImperativeHandle(ref, () => ({ begin, end }));
  useEffect(() => onListening(listening), [listening, onListening]);
  if (state.phase === 'idle' || listening) return null;
  const openAssistant = () => {
    dismiss();
    onOpenAssistant();
  };
  return <VoiceAskOverlay {...state} onDismiss={dismiss} onOpenAssistant={openAssistant} />;
}
