import { CameraView } from 'expo-camera';
import { useEffect, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import type { CameraProps, CodeFormat } from './Camera.types';

/** Android's camera keeps reading the formats that it began with, so other formats get another camera. */
export const Camera = (props: CameraProps) => <OneCamera key={props.formats?.join()} {...props} />;

function OneCamera({ ref, style, facing, torch, flash, formats, onCode, onError }: CameraProps) {
  const view = useRef<CameraView>(null);
  const [start] = useState(createStart);
  const [isDrawn, setDrawn] = useState(false);
  const lastRead = useRef<string>(undefined);
  // On Android a camera that goes closes all others, also one that is drawn at the same moment: this one comes after it.
  useEffect(() => {
    const timer = setTimeout(() => setDrawn(true));
    return () => clearTimeout(timer);
  }, []);
  useImperativeHandle(ref, () => ({
    async takePicture(quality) {
      await start.over;
      const picture = await view.current?.takePictureAsync({ quality });
      if (!picture?.uri) throw new Error('The camera gave no picture');
      return picture.uri;
    },
  }));
  /** Phones misread a barcode in single pictures, and its check digit may still be right: it counts once two in a row say the same. */
  function read(text: string, format: CodeFormat) {
    const isSure = format === 'qr' || text === lastRead.current;
    lastRead.current = text;
    if (isSure) onCode?.({ text, format });
  }
  if (!isDrawn) return <View style={style} />;
  return (
    <CameraView
      ref={view}
      style={style}
      facing={facing}
      enableTorch={torch}
      flash={flash}
      barcodeScannerSettings={formats && { barcodeTypes: [...formats] }}
      // Stays while the reading pauses: Android's camera starts anew when it comes or goes.
      onBarcodeScanned={formats && (({ data, type }) => read(data, type as CodeFormat))}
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
