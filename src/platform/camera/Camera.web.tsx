/*
 * Shows the device's camera in a video element, reads codes from it and takes stills. One effect
 * opens the stream for the wanted side and keeps its video track, which a second one uses to
 * switch the light. A third looks for codes in a loop as long as both a listener and formats are
 * given. Stills and code reading both take the picture from the same video element.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import type { CameraProps, Code, CodeFormat } from './Camera.types';
import { readCodes } from './readCodes';

/**
 * Milliseconds from the end of one reading to the start of the next.
 */
const READ_EVERY = 200;
const FILL = { position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' } as const;

export function Camera({
  ref,
  style,
  facing = 'back',
  torch = false,
  formats,
  onCode,
  onError,
}: CameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const [track, setTrack] = useState<MediaStreamTrack>();
  // Effect events call the callbacks of the latest render, so a parent that passes new functions
  // each time doesn't reopen the camera or restart the reading.
  const fail = useEffectEvent((error: Error) => onError?.(error));
  const deliver = useEffectEvent((code: Code) => onCode?.(code));

  useEffect(() => {
    let closed = false;
    const opening = openCamera(facing);
    opening.then(
      (stream) => {
        if (closed || !video.current) return;
        video.current.srcObject = stream;
        setTrack(stream.getVideoTracks()[0]);
      },
      (error) => closed || fail(error),
    );
    return () => {
      closed = true;
      // Also a camera that opens only after its view has gone.
      opening.then((stream) => stream.getVideoTracks()[0]?.stop()).catch(() => {});
    };
  }, [facing]);

  useEffect(() => {
    // Most cameras of computers have no light, and refuse.
    track?.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] }).catch(() => {});
  }, [track, torch]);

  // Joined to a string because effects compare arrays by identity: a new array with the same
  // formats leaves the loop running. Without `onCode` it is undefined, which stops the loop.
  const wanted = onCode && formats?.join();
  useEffect(() => {
    if (!wanted) return;
    let ended = false;
    let timer: ReturnType<typeof setTimeout>;
    const look = async () => {
      try {
        const codes = hasPicture(video.current)
          ? await readCodes(video.current, wanted.split(',') as CodeFormat[])
          : [];
        // The reading may have been paused or given other formats while this one was under way;
        // its result is then dropped.
        if (ended) return;
        // Set only after a reading has finished, so that slow readings never overlap. After an
        // error no timer is set, and the loop rests until `wanted` changes.
        timer = setTimeout(() => void look(), READ_EVERY);
        if (codes[0]) deliver(codes[0]);
      } catch (error) {
        console.error('Could not read codes:', error);
        if (!ended) fail(error as Error);
      }
    };
    void look();
    return () => {
      ended = true;
      clearTimeout(timer);
    };
  }, [wanted]);

  useImperativeHandle(ref, () => ({ takePicture: async (quality) => stillOf(video.current, quality) }));

  return (
    <View style={style}>
      <video
        ref={video}
        autoPlay
        playsInline
        muted
        style={{ ...FILL, scale: facing === 'front' ? '-1 1' : '1' }}
      />
    </View>
  );
}

const openCamera = async (facing: 'back' | 'front') =>
  navigator.mediaDevices.getUserMedia({
    video: { facingMode: facing === 'front' ? 'user' : 'environment', width: { ideal: 1920 } },
  });

const hasPicture = (video: HTMLVideoElement | null): video is HTMLVideoElement =>
  !!video?.videoWidth && video.readyState >= video.HAVE_CURRENT_DATA;

/** A shutter pressed just as the view opens waits for the first picture. */
async function stillOf(video: HTMLVideoElement | null, quality: number): Promise<string> {
  if (!hasPicture(video)) {
    await new Promise((resolve) => {
      (video as HTMLVideoElement | null)?.addEventListener('loadeddata', resolve, { once: true });
      // Stops the waiting after five seconds, and the check below then throws if there is still no
      // picture.
      setTimeout(resolve, 5000);
    });
  }
  if (!hasPicture(video)) throw new Error('The camera gave no picture');
  const canvas = document.createElement('canvas');
  // The canvas has the stream's own size, so the still holds the whole picture, neither cropped
  // nor mirrored as the view may be.
  canvas.width = video.videoWidth;
  canvas.height = video.videoHeight;
  canvas.getContext('2d')?.drawImage(video, 0, 0);
  return canvas.toDataURL('image/jpeg', quality);
}
