import { Share } from 'react-native';
import type { SharedText } from './share.types';

/** Hands a text to the phone's share sheet. Closing the sheet is no failure. */
export async function shareText({ title, message }: SharedText) {
  await Share.share({ title, message }, { dialogTitle: title });
}
