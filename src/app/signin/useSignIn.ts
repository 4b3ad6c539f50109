import { useState } from 'react';
import { Keyboard } from 'react-native';
import { useSingleRun } from '@/ui/useSingleRun';
import { cognitoSignIn } from './identity';
import { loadAccount } from './loadAccount';
import { signInFailure } from './signInFailure';

const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/** Signs in and loads the account. It does not navigate: the signed-in app takes the screen's place. */
export function useSignIn() {
  const [status, setStatus] = useState('');
  const [error, setError] = useState('');
  const [succeeded, setSucceeded] = useState(false);

  const [signIn, running] = useSingleRun(async (typedEmail: string, password: string) => {
    const email = typedEmail.trim();
    if (!email || !password.trim()) {
      setError('Please enter both email and password');
      return;
    }
    Keyboard.dismiss();
    setStatus('Authenticating...');
    setError('');
    await nextFrame();
    try {
      const session = await cognitoSignIn(email, password);
      const claims = session.getIdToken().payload;
      setStatus('Loading account...');
      await loadAccount({
        sub: claims.sub ?? '',
        email: claims.email ?? email,
        name: claims.name ?? '',
        emailVerified: claims.email_verified === true,
      }).unwrap();
      setSucceeded(true);
    } catch (failure) {
      setError(signInFailure(failure));
    }
  });

  return { signIn, busy: running || succeeded, status, error };
}
