import { useRef, useState } from 'react';
import { newId } from '@/app/backend/ids';
import { askForCamera, cameraPermission } from '@/platform/camera/cameraPermission';
import { permissionRequired } from './permissionRequired';
import type { PunchType } from './shiftRules';

const KEPT_FOR = 5 * 60_000;

export interface Selfie {
  /** Becomes the punch's id, so that a punch that is sent again with the same selfie is recorded once. */
  id: string;
  selfie: string;
}

/** Takes the selfie of a punch. After a failed try the same one is used again, for five minutes. */
export function useSelfie() {
  const kept = useRef<{ type: PunchType; taken: Selfie; at: number }>(null);
  const granted = useRef(false);
  const [camera, setCamera] = useState<{ onDone: (address: string | null) => void } | null>(null);

  /**
   * Whether the camera was already allowed. When the user was just asked, the answer is false and the next press opens the
   * camera.
   */
  async function hadPermission() {
    if (granted.current || (await cameraPermission().catch(() => null)) === 'granted') return true;
    const answer = await askForCamera().catch(() => null);
    granted.current = answer === 'granted';
    if (answer === 'blocked') await permissionRequired('camera');
    return false;
  }

  /** Null when the camera was refused or closed. */
  async function take(type: PunchType): Promise<Selfie | null> {
    if (kept.current?.type === type && Date.now() - kept.current.at <= KEPT_FOR) return kept.current.taken;
    if (!(await hadPermission())) return null;
    const address = await new Promise<string | null>((onDone) => setCamera({ onDone }));
    setCamera(null);
    const taken = address ? { id: newId(), selfie: address } : null;
    kept.current = taken && { type, taken, at: Date.now() };
    return taken;
  }

  function drop() {
    kept.current = null;
  }

  return { camera, take, drop };
}
