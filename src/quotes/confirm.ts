import { showAlert } from '@/ui/alerts';

/** Asks before something is done; any other answer than the button `yes` is a no. */
export const confirm = (title: string, message: string, yes: string) =>
  new Promise<boolean>((resolve) =>
    showAlert(
      title,
      message,
      [
        { text: 'Cancel', style: 'cancel', onPress: () => resolve(false) },
        { text: yes, onPress: () => resolve(true) },
      ],
      { onDismiss: () => resolve(false) },
    ),
  );
