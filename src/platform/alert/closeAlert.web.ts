/** Takes the open alert off the page without an answer. */
export function closeAlert() {
  document.querySelector('dialog[role="alertdialog"]')?.remove();
}
