import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef, useState } from 'react';
import type { CameraProps, CodeFormat } from './Camera.types';

export function Camera({ ref, style, facing, torch, flash, formats, onCode, onError }: CameraProps) {
  const view = useRef<CameraView>(null);
  const [start] = useState(createStart);
  useImperativeHandle(ref, () => ({
    async takePicture(quality) {
      await start.over;
      const picture = await view.current?.takePictureAsync({ quality });
      if (!picture?.uri) throw new Error('The camera gave no picture');
      return picture.uri;
    },
  }));
  return (
    <CameraView
      ref={view}
      style={style}
      facing={facing}
      enableTorch={torch}
      flash={flash}
      barcodeScannerSettings={formats && { barcodeTypes: [...formats] }}
      onBarcodeScanned={onCode && (({ data, type }) => onCode({ text: data, format: type as CodeFormat }))}
      onCameraReady={start.end}
      onMountError={({ message }) => {
        start.end();
        onError?.(new Error(message));
      }}
    />
  );
}

/** A shutter pressed just as the view opens waits for the camera: on Android it would never be answered. */
function createStart() {
  let end = () => {};
  const over = new Promise<void>((resolve) => {
    end = resolve;
  });
  return { over, end };
}
