/*
 * Draws the sign-in form and keeps what is typed in local state, while `useSignIn` does the
 * signing in and supplies the progress and error texts shown here. The keyboard leads through the
 * form: "next" in the e-mail field moves the focus to the password by a ref, and "go" there
 * submits under the same conditions as the button. Both inputs are drawn by one shared component,
 * which takes the password's show and hide button as its child.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, type Ref, useRef, useState } from 'react';
import {
  ActivityIndicator,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AboveKeyboard } from '@/ui/screen/AboveKeyboard';
import { VorkaMark, VorkaWordmark } from '@/ui/VorkaMark';
import { useSignIn } from './useSignIn';

/**
 * Does not move on after a successful sign-in itself; the only navigation it starts is the one to
 * the password reset.
 */
export function EmployeeLoginScreen() {
  // The insets are added to the fixed padding, so with a top inset of 47 the content starts at 95
  // and stays clear of the status bar.
  const insets = useSafeAreaInsets();
  // Typed with the one route this screen opens, so any other name fails the type check.
  const navigation = useNavigation<{ navigate(route: 'ResetPassword'): void }>();
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [passwordShown, setPasswordShown] = useState(false);
  const passwordField = useRef<TextInput>(null);
  const { signIn, busy, status, error } = useSignIn();
  // Trimmed for this check only: a field of mere spaces keeps the button off, but `signIn` gets
  // both texts exactly as typed, spaces around them included.
  const ready = !!email.trim() && !!password.trim();

  return (
    <AboveKeyboard keyboardVerticalOffset={20} style={styles.page}>
      {/* A tap beside the fields puts the keyboard away: the scroll view sees to that. */}
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + 48, paddingBottom: insets.bottom + 24 },
        ]}
      >
        <View style={styles.form}>
          <VorkaMark height={68} />
          <VorkaWordmark width={172} tone="light" style={styles.wordmark} />
          <View style={styles.divider}>
            <View style={styles.line} />
            <Ionicons name="star" size={8} color={GOLD} />
            <View style={styles.line} />
          </View>
          <Text style={styles.tagline}>Employee Portal</Text>

          {!!error && (
            <View style={styles.error} accessibilityRole="alert">
              <Ionicons name="alert-circle" size={18} color={RED} />
              <Text style={styles.errorText}>{error}</Text>
            </View>
          )}

          <Field
            label="Email"
            icon="mail-outline"
            placeholder="Enter your work email"
            value={email}
            onChangeText={setEmail}
            keyboardType="email-address"
            autoComplete="email"
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => passwordField.current?.focus()}
          />
          <Field
            ref={passwordField}
            label="Password"
            icon="lock-closed-outline"
            placeholder="Enter your password"
            value={password}
            onChangeText={setPassword}
            secureTextEntry={!passwordShown}
            autoComplete="current-password"
            returnKeyType="go"
            onSubmitEditing={() => {
              // The button's `disabled` does not reach the keyboard's "go" key. Without the same
              // conditions here, a second press while busy would call `signIn` again.
              if (ready && !busy) void signIn(email, password);
            }}
          >
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={passwordShown ? 'Hide password' : 'Show password'}
              hitSlop={10}
              onPress={() => setPasswordShown(!passwordShown)}
            >
              <Ionicons name={passwordShown ? 'eye-off-outline' : 'eye-outline'} size={20} color={GOLD} />
            </Pressable>
          </Field>

          <Pressable
            accessibilityRole="link"
            hitSlop={8}
            style={styles.forgot}
            onPress={() => navigation.navigate('ResetPassword')}
          >
            <Text style={styles.forgotText}>Forgot Password?</Text>
          </Pressable>

          <Pressable
            accessibilityRole="button"
            aria-busy={busy}
            disabled={busy || !ready}
            onPress={() => void signIn(email, password)}
            style={({ pressed }) => [
              styles.button,
              (busy || !ready) && styles.dimmed,
              pressed && styles.pressed,
            ]}
          >
            <LinearGradient colors={['#D9BC8C', '#B4975A']} style={styles.buttonFill}>
              {busy ? (
                <ActivityIndicator size="small" color={DARK} />
              ) : (
                <Ionicons name="log-in-outline" size={20} color={DARK} />
              )}
              <Text style={styles.buttonText}>{busy ? status || 'Signing In...' : 'Sign In'}</Text>
            </LinearGradient>
          </Pressable>

          <Text style={styles.footer}>Don't have an account?</Text>
          <Text style={styles.footerHint}>Contact your administrator</Text>
        </View>
      </ScrollView>
    </AboveKeyboard>
  );
}

/**
 * One labelled input in a box. Whatever is not picked out by name here, the ref included, stays in
 * `input` and goes on to the `TextInput`.
 */
function Field({
  label,
  icon,
  children,
  ...input
}: TextInputProps & {
  /**
   * Arrives as an ordinary prop; the screen uses it to focus the password field.
   */
  ref?: Ref<TextInput>;
  /**
   * Shown above the box and also read out as the input's name, since the visible text is not tied
   * to the input otherwise.
   */
  label: string;
  icon: 'mail-outline' | 'lock-closed-outline';
  /**
   * Placed after the input inside the box, where the password field has its eye button.
   */
  children?: ReactNode;
}) {
  // The caller's props are spread last, so they win over the defaults before them. A `style`
  // passed in would replace the input's style, not add to it.
  return (
    <View style={styles.field}>
      <Text style={styles.label}>{label}</Text>
      <View style={styles.box}>
        <Ionicons name={icon} size={18} color={GOLD} />
        <TextInput
          accessibilityLabel={label}
          autoCapitalize="none"
          autoCorrect={false}
          placeholderTextColor="#6B6B6B"
          style={styles.input}
          {...input}
        />
        {children}
      </View>
    </View>
  );
}

/**
 * The colours have to stand above `styles`, which reads them as the module loads; the components
 * read them only when they render.
 */
const GOLD = '#C5A572';
/**
 * For what lies on the gold button: its text, icon and spinner.
 */
const DARK = '#14110B';
/**
 * The error box repeats this colour with an alpha at the end, 55 for a border about a third opaque
 * and 1A for a background of about a tenth. A change here has to be made there too.
 */
const RED = '#F87171';

/**
 * `flexGrow` on the content centres the form on a tall screen and still lets it scroll on a short
 * one. `minWidth: 0` lets the input shrink so that the eye button stays inside the box, and
 * `overflow: 'hidden'` cuts the gradient to the button's round corners. In the button's style list
 * `pressed` comes after `dimmed` and would win, but a disabled button is not pressed.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#0B0B0C' },
  content: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 28 },
  form: { alignItems: 'center', width: '100%', maxWidth: 400, alignSelf: 'center' },
  wordmark: { marginTop: 18 },
  divider: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 20 },
  line: { width: 36, height: 1, backgroundColor: GOLD, opacity: 0.6 },
  tagline: {
    marginTop: 14,
    marginBottom: 28,
    color: GOLD,
    fontSize: 12,
    letterSpacing: 3,
    textTransform: 'uppercase',
  },
  error: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 10,
    width: '100%',
    padding: 12,
    marginBottom: 18,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: '#F8717155',
    backgroundColor: '#F871711A',
  },
  errorText: { flex: 1, color: RED, fontSize: 14, lineHeight: 19 },
  field: { width: '100%', marginBottom: 18 },
  label: {
    marginBottom: 8,
    color: GOLD,
    fontSize: 11,
    fontWeight: '600',
    letterSpacing: 1.5,
    textTransform: 'uppercase',
  },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    height: 52,
    paddingHorizontal: 14,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: '#2E2A22',
    backgroundColor: '#161617',
  },
  input: { flex: 1, minWidth: 0, height: '100%', color: '#FFFFFF', fontSize: 16 },
  forgot: { alignSelf: 'flex-end', marginTop: -4, marginBottom: 24 },
  forgotText: { color: GOLD, fontSize: 14, fontWeight: '500' },
  button: { width: '100%', borderRadius: 12, overflow: 'hidden' },
  buttonFill: {
    height: 54,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
  },
  buttonText: { color: DARK, fontSize: 16, fontWeight: '700' },
  dimmed: { opacity: 0.5 },
  pressed: { opacity: 0.8 },
  footer: { marginTop: 32, color: '#8A8A8A', fontSize: 14 },
  footerHint: { marginTop: 4, color: GOLD, fontSize: 14 },
});
