import { Button } from '@/ui/kit';

interface SubmitButtonProps {
  label: string;
  onPress: () => void;
  busy?: boolean;
  disabled?: boolean;
}

/** Ends a form. */
export const SubmitButton = ({ label, busy, disabled, onPress }: SubmitButtonProps) => (
  <Button size="lg" title={label} loading={busy} disabled={disabled || busy} onPress={onPress} />
);
