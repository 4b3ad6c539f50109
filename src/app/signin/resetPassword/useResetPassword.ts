import { useEffect, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { cognitoConfirmNewPassword, cognitoForgotPassword } from '../identity';

const LIMIT = 30_000;

const SEND_REFUSALS = {
  UserNotFoundException: 'No account found with this email address.',
  LimitExceededException: 'Too many attempts. Please try again later.',
};
const RESET_REFUSALS = {
  CodeMismatchException: 'Invalid verification code. Please check and try again.',
  ExpiredCodeException: 'Verification code expired. Please request a new one.',
  InvalidPasswordException:
    'Password does not meet requirements. Use at least 8 characters with a mix of capital and small letters, numbers, and symbols.',
};

/** What the provider's refusal says to the employee. */
function explain(error: unknown, refusals: Readonly<Record<string, string>>, fallback: string): string {
  const { code, name } = (error ?? {}) as { code?: string; name?: string };
  return refusals[code || name || ''] ?? messageOf(error, fallback);
}

const EMPTY = { code: '', password: '', confirmation: '' };

/** The two steps to a new password: a code by e-mail, then the code with the new password. */
export function useResetPassword(onDone: () => void) {
  const [step, setStep] = useState<'email' | 'code' | 'success'>('email');
  const [email, setEmail] = useState('');
  const [answer, setAnswer] = useState(EMPTY);
  const [error, setError] = useState('');
  const { code, password, confirmation } = answer;

  const [sendCode, sending] = useSingleRun(async () => {
    const address = email.trim();
    if (!address) return;
    setError('');
    try {
      await withTimeout(cognitoForgotPassword(address), LIMIT, 'reset code');
      setStep('code');
      showAlert('Code Sent', `A password reset code has been sent to ${address}`);
    } catch (failure) {
      console.error('❌ [RESET] Send code error:', failure);
      setError(explain(failure, SEND_REFUSALS, 'Failed to send reset code'));
    }
  });

  const [resetPassword, resetting] = useSingleRun(async () => {
    if (!code.trim() || !password.trim()) return;
    if (password !== confirmation) return setError('Passwords do not match.');
    if (password.length < 8) return setError('Password must be at least 8 characters.');
    setError('');
    try {
      await withTimeout(
        cognitoConfirmNewPassword(email.trim(), code.trim(), password),
        LIMIT,
        'new password',
      );
      console.log('🔐 [RESET] Password reset successful');
      setStep('success');
    } catch (failure) {
      console.error('❌ [RESET] Reset error:', failure);
      setError(explain(failure, RESET_REFUSALS, 'Password reset failed'));
    }
  });

  useEffect(() => {
    if (step !== 'success') return;
    const timer = setTimeout(onDone, 2_000);
    return () => clearTimeout(timer);
  }, [step, onDone]);

  return {
    step,
    email,
    ...answer,
    error,
    busy: sending || resetting,
    setEmail: (text: string) => {
      setEmail(text);
      setError('');
    },
    fill: (field: keyof typeof EMPTY) => (text: string) => {
      setAnswer((held) => ({ ...held, [field]: text }));
      setError('');
    },
    changeEmail: () => {
      setStep('email');
      setAnswer(EMPTY);
      setError('');
    },
    sendCode,
    resetPassword,
  };
}
