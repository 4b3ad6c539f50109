import type { FieldFrameProps } from '@/ui/fields/FieldFrame';

export interface DateFieldProps extends FieldFrameProps {
  label: string;
  /** A date "YYYY-MM-DD", or in time mode "HH:MM"; null while nothing is chosen. */
  value: string | null;
  onChange: (value: string) => void;
  mode?: 'date' | 'time';
  /** First and last day to choose from. */
  min?: string;
  max?: string;
  /** The label is only spoken: the form draws its own. */
  hideLabel?: boolean;
  /** Shown in place of the usual wording of the value. A browser always words it itself. */
  text?: string;
  placeholder?: string;
  disabled?: boolean;
}
