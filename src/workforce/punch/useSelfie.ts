import { useRef, useState } from 'react';
import { askForCamera, cameraPermission } from '@/platform/camera/cameraPermission';
import { permissionRequired } from './permissionRequired';
import type { PunchType } from './shiftRules';

const KEPT_FOR = 5 * 60_000;

/** The selfie of a punch. One that was taken serves for the next try too, for five minutes. */
export function useSelfie() {
  const kept = useRef<{ type: PunchType; address: string; at: number }>(null);
  const granted = useRef(false);
  const [camera, setCamera] = useState<{ onDone: (address: string | null) => void } | null>(null);

  /** A press that has to ask for the camera does no more than that. */
  async function hadPermission() {
    if (granted.current || (await cameraPermission().catch(() => null)) === 'granted') return true;
    const answer = await askForCamera().catch(() => null);
    granted.current = answer === 'granted';
    if (answer === 'blocked') await permissionRequired('camera');
    return false;
  }

  /** Null when the camera was refused or closed. */
  async function take(type: PunchType): Promise<string | null> {
    if (kept.current?.type === type && Date.now() - kept.current.at <= KEPT_FOR) return kept.current.address;
    if (!(await hadPermission())) return null;
    const address = await new Promise<string | null>((onDone) => setCamera({ onDone }));
    setCamera(null);
    kept.current = address ? { type, address, at: Date.now() } : null;
    return address;
  }

  function drop() {
    kept.current = null;
  }

  return { camera, take, drop };
}
