import { useEffect, useEffectEvent } from 'react';
import { useCopilotVoiceAsk } from './useCopilotVoiceAsk';
import { VoiceAskOverlay } from './VoiceAskOverlay';

interface VoiceAskProps {
  isHeld: boolean;
  onListening: (listening: boolean) => void;
  onOpenAssistant: () => void;
}

/** Asks by voice while the button is held. A component of its own, so that the recorder is created only at the first hold. */
export function VoiceAsk({ isHeld, onListening, onOpenAssistant }: VoiceAskProps) {
  const { begin, end, dismiss, listening, ...state } = useCopilotVoiceAsk();
  const follow = useEffectEvent((held: boolean) => void (held ? begin() : end()));
  useEffect(() => follow(isHeld), [isHeld]);
  useEffect(() => onListening(listening), [listening, onListening]);
  if (state.phase === 'idle' || listening) return null;
  const openAssistant = () => {
    dismiss();
    onOpenAssistant();
  };
  return <VoiceAskOverlay {...state} onDismiss={dismiss} onOpenAssistant={openAssistant} />;
}
