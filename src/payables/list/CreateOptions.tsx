import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { BLUE, GREEN, PURPLE } from '@/ui/cards/inks';
import { Button, ListItem } from '@/ui/kit';
import { theme } from '@/ui/theme';

/** The three ways to a new bill. */
export function CreateOptions({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const navigation = useAppNavigation();
  const option = (
    route: 'DocumentCapture' | 'SelectGRN' | 'DocumentInbox',
    title: string,
    subtitle: string,
    icon: ReactNode,
  ) => (
    <ListItem
      {...{ title, subtitle, icon }}
      rightElement={<Feather name="chevron-right" size={20} color={theme.colors.text.muted} />}
      onPress={() => {
        onClose();
        navigation.navigate(route);
      }}
    />
  );
  return (
    <BottomSheet visible={visible} onClose={onClose} title="Create Vendor Bill">
      <View>
        {option(
          'DocumentCapture',
          '📱 Scan Invoice',
          'Use AI to extract data from supplier invoice',
          <Ionicons name="scan" size={22} color={PURPLE} />,
        )}
        {option(
          'SelectGRN',
          '📦 From Goods Receipt',
          'Create bill from completed GRN',
          <Feather name="package" size={22} color={BLUE} />,
        )}
        {option(
          'DocumentInbox',
          '📥 From AI Inbox',
          'Process already-scanned invoices',
          <Feather name="inbox" size={22} color={GREEN} />,
        )}
      </View>
      <Button title="Cancel" variant="ghost" onPress={onClose} />
    </BottomSheet>
  );
}
