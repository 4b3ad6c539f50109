import type { AlertButton, AlertStatic } from 'react-native';

const FONT = 'font-family:-apple-system,"Segoe UI",Roboto,Helvetica,Arial,sans-serif';

function element(tag: string, text: string, style: string) {
  const made = document.createElement(tag);
  made.textContent = text;
  made.style.cssText = `${FONT};${style}`;
  return made;
}

function buttonElement({ text = 'OK', style }: AlertButton, press: () => void) {
  const color = style === 'destructive' ? '#DC2626' : style === 'cancel' ? '#475569' : '#15803D';
  const made = element(
    'button',
    text,
    `border:0;background:none;padding:10px 12px;font-size:15px;font-weight:600;cursor:pointer;color:${color}`,
  );
  made.onclick = press;
  return made;
}

/**
 * Shows React Native's `Alert` in a browser, as a dialog with all of its buttons. Takes the place of the toolkit's own, which
 * shows nothing there.
 */
const Alert: AlertStatic = {
  alert(title, message, buttons, options) {
    const dialog = document.createElement('dialog');
    dialog.setAttribute('role', 'alertdialog');
    dialog.setAttribute('aria-label', title);
    dialog.style.cssText =
      'margin:auto;box-sizing:border-box;width:min(330px,calc(100vw - 48px));border:0;border-radius:16px;' +
      'padding:22px 22px 10px;box-shadow:0 12px 40px rgba(0,0,0,.25);overflow-wrap:anywhere';
    const close = () => {
      dialog.close();
      dialog.remove();
    };
    const row = element(
      'div',
      '',
      'display:flex;flex-wrap:wrap;justify-content:flex-end;margin:14px -10px 0',
    );
    const all: AlertButton[] = buttons?.length ? buttons : [{}];
    // Focuses a button that isn't destructive, because the return key presses it.
    const focused = all.find(({ style }) => style !== 'destructive');
    for (const button of all) {
      const made = buttonElement(button, () => {
        close();
        button.onPress?.();
      });
      made.autofocus = button === focused;
      row.append(made);
    }
    dialog.append(
      element('h2', title, 'margin:0 0 8px;font-size:18px;color:#0B1220'),
      element(
        'p',
        message ?? '',
        'margin:0;font-size:14.5px;line-height:1.45;color:#475569;white-space:pre-line',
      ),
      row,
    );
    // At a second Escape a browser closes the dialog whatever this handler says, so `onclose` opens it again.
    dialog.oncancel = (event) => {
      event.preventDefault();
      if (!options?.cancelable) return;
      close();
      options.onDismiss?.();
    };
    dialog.onclose = () => {
      if (dialog.isConnected) dialog.showModal();
    };
    document.body.append(dialog);
    dialog.showModal();
  },
  prompt() {
    throw new Error('A prompt exists on iOS only');
  },
};

export default Alert;
