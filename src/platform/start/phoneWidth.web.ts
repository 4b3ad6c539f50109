/**
 * On a desktop the app is drawn in a column as wide as a phone, since its screens would be stretched in the whole window. A phone's window
 * is narrower than 500 points or, turned on its side, lower: there nothing changes. `contain` keeps sheets and notices in the column, too,
 * and `clip` keeps the page from scrolling to a sheet that is still sliding in.
 */
export function keepPhoneWidth() {
  const { body, head } = document;
  const style = document.createElement('style');
  style.textContent = `@media (min-width: 500px) and (min-height: 500px) {
    html { background: #E2E8F0 }
    body { max-width: 430px; margin: 0 auto; contain: paint; overflow: clip }
  }`;
  head.append(style);

  // React Native takes this, times the scale of a pinched page, for the window's width.
  const viewport = window.visualViewport;
  if (viewport) Object.defineProperty(viewport, 'width', { get: () => body.clientWidth / viewport.scale });

  // `pageX` counts from the column's left edge. Firefox and Safari have no `Touch` on a desktop.
  const pageX = {
    get(this: MouseEvent | Touch) {
      return this.clientX - body.getBoundingClientRect().left;
    },
  };
  Object.defineProperty(MouseEvent.prototype, 'pageX', pageX);
  if ('Touch' in window) Object.defineProperty(Touch.prototype, 'pageX', pageX);
}
