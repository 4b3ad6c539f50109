import { useCallback, useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { openSettings } from '../permissions/openSettings';
import type { Permission } from '../permissions/permission';
import { askForCamera, cameraPermission } from './cameraPermission';

const refused = (): Permission => 'refused';

/**
 * The camera's permission, undefined until it is known. `ask` is for a button: it asks again, and leads to the settings
 * when the system no longer would. What was allowed there counts as soon as the user is back.
 */
export function useCameraPermission({ askAtOnce = false } = {}) {
  const [permission, setPermission] = useState<Permission>();

  useEffect(() => {
    void (askAtOnce ? askForCamera() : cameraPermission()).catch(refused).then(setPermission);
    const returning = AppState.addEventListener('change', (state) => {
      if (state !== 'active') return;
      void cameraPermission()
        .catch(refused)
        .then((now) => now === 'granted' && setPermission(now));
    });
    return () => returning.remove();
  }, [askAtOnce]);

  const ask = useCallback(async (): Promise<Permission> => {
    const answer = await askForCamera().catch(refused);
    setPermission(answer);
    // Not right after the user has said no.
    if (answer === 'blocked' && permission === 'blocked') await openSettings();
    return answer;
  }, [permission]);

  return { permission, ask };
}
