import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { type ReactNode, useCallback, useRef } from 'react';
import { ScrollView, StyleSheet, Text, type TextInput, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { TextLink } from '@/ui/buttons/TextLink';
import type { IconName } from '@/ui/iconName';
import { AboveKeyboard } from '@/ui/screen/AboveKeyboard';
import { Button, Input, inSystemFace } from './formKit';
import { legacyTheme } from './legacyTheme';
import { useResetPassword } from './useResetPassword';

const { colors, spacing, borderRadius, typography } = legacyTheme;

export function ResetPasswordScreen() {
  const navigation = useNavigation<NativeStackNavigationProp<{ Login: undefined }>>();
  const toLogin = useCallback(() => navigation.popTo('Login'), [navigation]);
  const reset = useResetPassword(toLogin);
  const { step, email, code, password, confirmation, error, busy } = reset;
  const confirmationField = useRef<TextInput>(null);

  if (step === 'success')
    return (
      <View style={[styles.screen, styles.success]}>
        <Ionicons name="checkmark-circle" size={88} color={colors.success.DEFAULT} />
        <Text style={styles.title}>Password Reset!</Text>
        <Text style={styles.subtitle}>Your password has been updated successfully. You can now sign in.</Text>
      </View>
    );

  if (step === 'email')
    return (
      <Step
        back={{ title: 'Back to Sign In', onPress: navigation.goBack }}
        icon="mail-outline"
        title="Reset Password"
        subtitle="Enter your email address and we'll send you a verification code."
        place={0}
      >
        <Input
          key="email"
          label="Email Address"
          placeholder="Enter your email"
          icon="mail-outline"
          keyboardType="email-address"
          autoComplete="email"
          autoCapitalize="none"
          autoCorrect={false}
          autoFocus
          editable={!busy}
          value={email}
          onChangeText={reset.setEmail}
          onSubmitEditing={reset.sendCode}
          error={error}
        />
        <Button
          title="Send Reset Code"
          icon="send-outline"
          loading={busy}
          disabled={!email.trim()}
          onPress={reset.sendCode}
        />
      </Step>
    );

  const secret = {
    icon: 'lock-closed-outline',
    showPasswordToggle: true,
    autoComplete: 'new-password',
    autoCapitalize: 'none',
    autoCorrect: false,
  } as const;
  return (
    <Step
      back={{ title: 'Change Email', disabled: busy, onPress: reset.changeEmail }}
      icon="key-outline"
      title="Enter New Password"
      subtitle={`Enter the code sent to ${email} and your new password.`}
      place={1}
    >
      <Input
        key="code"
        label="Verification Code"
        placeholder="Enter 6-digit code"
        icon="key-outline"
        keyboardType="number-pad"
        autoComplete="one-time-code"
        maxLength={6}
        autoFocus
        value={code}
        onChangeText={reset.fill('code')}
      />
      <Input
        {...secret}
        label="New Password"
        placeholder="Enter new password"
        value={password}
        onChangeText={reset.fill('password')}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => confirmationField.current?.focus()}
      />
      <Input
        {...secret}
        ref={confirmationField}
        label="Confirm Password"
        placeholder="Re-enter new password"
        value={confirmation}
        onChangeText={reset.fill('confirmation')}
        onSubmitEditing={reset.resetPassword}
        error={error}
      />
      <Button
        title="Reset Password"
        icon="checkmark-circle-outline"
        loading={busy}
        disabled={!code.trim() || !password.trim() || !confirmation.trim()}
        onPress={reset.resetPassword}
      />
      <TextLink
        title="Resend Code"
        icon="refresh-outline"
        color={colors.primary[400]}
        disabled={busy}
        style={styles.centred}
        onPress={reset.sendCode}
      />
    </Step>
  );
}

interface StepProps {
  back: { title: string; disabled?: boolean; onPress: () => void };
  icon: IconName;
  title: string;
  subtitle: string;
  place: 0 | 1;
  children: ReactNode;
}

function Step({ back, icon, title, subtitle, place, children }: StepProps) {
  return (
    <SafeAreaView style={styles.screen}>
      <AboveKeyboard style={styles.fill}>
        <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
          <TextLink icon="arrow-back" color={colors.primary[400]} style={styles.back} {...back} />
          <View style={styles.head}>
            <View style={styles.tile}>
              <Ionicons name={icon} size={32} color={colors.primary[400]} />
            </View>
            <Text style={styles.title}>{title}</Text>
            <Text style={styles.subtitle}>{subtitle}</Text>
          </View>
          {children}
          <View style={styles.places}>
            <View style={[styles.dot, place === 0 && styles.here]} />
            <View style={styles.line} />
            <View style={[styles.dot, place === 1 && styles.here]} />
          </View>
        </ScrollView>
      </AboveKeyboard>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.dark.bg },
  fill: { flex: 1 },
  content: { flexGrow: 1, width: '100%', maxWidth: 480, alignSelf: 'center', padding: spacing[6] },
  success: { alignItems: 'center', justifyContent: 'center', gap: spacing[3], padding: spacing[8] },
  head: { alignItems: 'center', gap: spacing[2], marginTop: spacing[10], marginBottom: spacing[8] },
  tile: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: spacing[3],
    borderRadius: borderRadius.xl,
    backgroundColor: colors.dark.surface,
  },
  title: { ...inSystemFace(typography.heading.h1), color: colors.text.primary, textAlign: 'center' },
  subtitle: { ...inSystemFace(typography.body.medium), color: colors.text.tertiary, textAlign: 'center' },
  back: { alignSelf: 'flex-start' },
  centred: { alignSelf: 'center', marginTop: spacing[5] },
  places: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing[2],
    marginTop: spacing[8],
  },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.dark.elevated },
  here: { width: 12, height: 12, borderRadius: 6, backgroundColor: colors.primary[500] },
  line: { width: 32, height: 2, backgroundColor: colors.dark.elevated },
});
