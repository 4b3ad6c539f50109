/** The HTML page on which the customer signs. It takes the messages "clear" and "save", and reports strokes and the picture. */
export const signaturePage = (autoCapture: boolean) => `<!doctype html>
<html><head>
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<style>
  html, body { margin: 0; height: 100%; overflow: hidden; background: #fff; touch-action: none; }
  canvas { display: block; width: 100%; height: 100%; touch-action: none; }
</style>
</head><body><canvas></canvas><script>
var canvas = document.querySelector('canvas'), pen = canvas.getContext('2d');
var hasInk = false, finger = null, last = null;

function send(message) {
  if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(JSON.stringify(message));
}
function sendPicture() {
  send(hasInk ? { type: 'signature', dataUrl: canvas.toDataURL('image/png') } : { type: 'empty' });
}
// Also before the first stroke, since a page that loads in a sliding sheet may have no size yet.
function blank() {
  var ratio = window.devicePixelRatio || 1;
  canvas.width = canvas.clientWidth * ratio;
  canvas.height = canvas.clientHeight * ratio;
  pen.scale(ratio, ratio);
  pen.lineWidth = 2.5;
  pen.lineCap = pen.lineJoin = 'round';
  pen.strokeStyle = '#111827';
  hasInk = false;
}
function start(event) {
  if (finger !== null) return;
  if (!hasInk) blank();
  finger = event.pointerId;
  last = [event.clientX, event.clientY];
  canvas.setPointerCapture(finger);
  send({ type: 'strokestart' });
  event.preventDefault();
}
function move(event) {
  if (event.pointerId !== finger || (event.clientX === last[0] && event.clientY === last[1])) return;
  pen.beginPath();
  pen.moveTo(last[0], last[1]);
  last = [event.clientX, event.clientY];
  pen.lineTo(last[0], last[1]);
  pen.stroke();
  hasInk = true;
}
function end(event) {
  if (event.pointerId !== finger) return;
  finger = null;
  send({ type: 'strokeend' });
  if (${autoCapture} && hasInk) sendPicture();
}
function hear(event) {
  if (event.data === 'clear') blank();
  if (event.data === 'save') sendPicture();
}
blank();
canvas.addEventListener('pointerdown', start);
canvas.addEventListener('pointermove', move);
canvas.addEventListener('pointerup', end);
canvas.addEventListener('pointercancel', end);
document.addEventListener('message', hear);
window.addEventListener('message', hear);
</script></body></html>`;
