import type { IconName } from '@/ui/iconName';
import type { InquiryChannel } from '../overview/overview';

/** In the order in which they are listed. */
export const INQUIRY_CHANNELS: Readonly<
  Record<InquiryChannel, { label: string; color: string; background: string; icon: IconName }>
> = {
  whatsapp: { label: 'WhatsApp', color: '#25D366', background: '#DCFCE7', icon: 'logo-whatsapp' },
  instagram: { label: 'Instagram', color: '#E4405F', background: '#FCE7F3', icon: 'logo-instagram' },
  facebook: { label: 'Facebook', color: '#1877F2', background: '#DBEAFE', icon: 'logo-facebook' },
  website: { label: 'Website', color: '#8B5CF6', background: '#EDE9FE', icon: 'globe-outline' },
  others: { label: 'Others', color: '#64748B', background: '#F1F5F9', icon: 'ellipsis-horizontal' },
};
