const TEXTS: Readonly<Record<string, string>> = {
  UserNotFoundException: 'Account not found. Contact your administrator.',
  UserNotFoundError: 'Account not found. Contact your administrator.',
  NotAuthorizedException: 'Incorrect email or password. Please try again.',
  UserNotConfirmedException: 'Account not confirmed. Contact your administrator.',
  PasswordResetRequiredException: 'Password reset required. Use "Forgot Password" below.',
  NewPasswordRequired: 'You need to set a new password. Use "Forgot Password" below.',
};

/** What the sign-in screen says about a failed sign-in. */
export function signInFailure(failure: unknown): string {
  const { code, name, message } = (typeof failure === 'object' && failure ? failure : {}) as Partial<
    Record<'code' | 'name' | 'message', string>
  >;
  const text = typeof failure === 'string' ? failure : message;
  console.warn('[Login] Cognito error:', code || name || '', '|', text);
  // After several wrong passwords the provider refuses the right one for a while, with the same code.
  if (text === 'Password attempts exceeded') return 'Too many attempts. Please try again later.';
  return TEXTS[code || name || ''] ?? (text || 'Sign in failed');
}
