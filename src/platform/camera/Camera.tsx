import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import type { CameraProps, CodeFormat } from './Camera.types';

export function Camera({ ref, style, facing, torch, flash, formats, onCode, onError }: CameraProps) {
  const view = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    async takePicture(quality) {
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
      onMountError={({ message }) => onError?.(new Error(message))}
    />
  );
}
