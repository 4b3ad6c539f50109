import type * as Native from './nativeMap';

export const loadNativeMap: typeof Native.loadNativeMap = () => ({});
