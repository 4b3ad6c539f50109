import { useCallback, useEffect, useRef, useState } from 'react';
import { Animated, Platform, type PointerEvent, Pressable, StyleSheet } from 'react-native';
import { subscribeCopilotAsk } from '../askBus';
import { CopilotSheet } from '../sheet/CopilotSheet';
import { VoiceAsk } from '../voice/VoiceAsk';
import { CopilotOrb } from './CopilotOrb';
import { ListeningChip, ListeningRing } from './listeningMarks';
import { useCorner } from './useCorner';

/** How far the finger may move during a long press without ending it: people move while they speak. */
const ANYWHERE = 2000;

/** Keeps a browser's pointer events on the button during a drag, also when a quick mouse has left it. */
const holdPointer = ({ currentTarget, nativeEvent }: PointerEvent) =>
  (currentTarget as unknown as Element).setPointerCapture(nativeEvent.pointerId);

/** The way to the assistant from every screen. Sheet and recorder are loaded when they are first needed. */
export function CopilotFab() {
  const [sheet, setSheet] = useState<{ visible: boolean; initialInput?: string } | null>(null);
  // Whether the button is held. Null before the first time, until when the recorder isn't loaded.
  const [isHeld, setHeld] = useState<boolean | null>(null);
  const [listening, setListening] = useState(false);
  // A browser reports a click at the end of a drag.
  const wasDragged = useRef(false);
  const { corner, area, position, panHandlers } = useCorner({
    locked: listening,
    onDrag: () => {
      wasDragged.current = true;
    },
  });

  const show = useCallback((initialInput?: string) => setSheet({ visible: true, initialInput }), []);
  const hide = useCallback(() => setSheet({ visible: false }), []);
  useEffect(() => subscribeCopilotAsk(show), [show]);

  return (
    <>
      <Animated.View {...panHandlers} style={[styles.place, { transform: position.getTranslateTransform() }]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="VORKA Copilot — tap to open, hold to talk, drag to move"
          delayLongPress={220}
          pressRetentionOffset={ANYWHERE}
          onPointerDown={Platform.OS === 'web' ? holdPointer : undefined}
          onPressIn={() => {
            wasDragged.current = false;
          }}
          onPress={() => wasDragged.current || show()}
          onLongPress={() => setHeld(true)}
          onPressOut={() => setHeld((before) => (before === null ? null : false))}
        >
          {listening && <ListeningRing />}
          <CopilotOrb listening={listening} />
        </Pressable>
      </Animated.View>
      {listening && <ListeningChip corner={corner} area={area} />}
      {sheet && <CopilotSheet {...sheet} onClose={hide} />}
      {isHeld !== null && <VoiceAsk isHeld={isHeld} onListening={setListening} onOpenAssistant={show} />}
    </>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    top: 0,
    left: 0,
    ...Platform.select<object>({ web: { touchAction: 'none', userSelect: 'none' } }),
  },
});
