import { takePhoto } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';

/** The address of a photo just taken. Without one the user has cancelled, or has been told why. */
export async function takeEvidencePhoto(whenRefused: string): Promise<string | null> {
  try {
    const { permission, address } = await takePhoto({ quality: 0.7 });
    if (permission !== 'granted') showAlert('Permission Required', whenRefused);
    return address;
  } catch (error) {
    console.error('Could not take a photo:', error);
    showAlert('Error', 'The camera could not be opened');
    return null;
  }
}
