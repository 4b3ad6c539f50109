import type { ReactNode } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { SearchField } from '@/ui/fields/SearchField';
import { theme } from '@/ui/theme';
import { common } from '../commonStyles';

interface PickSheetProps {
  visible: boolean;
  title: string;
  placeholder: string;
  text: string;
  onType: (text: string) => void;
  searching: boolean;
  /** Shown while a pick is carried out, such as "Linking customer...". */
  doing: string | false;
  /** The phone's back button keeps the search; the cross empties it first. */
  onHide: () => void;
  children: ReactNode;
}

/** A sheet in which somebody is searched for and picked. */
export function PickSheet({
  visible,
  title,
  placeholder,
  text,
  onType,
  searching,
  doing,
  onHide,
  children,
}: PickSheetProps) {
  const close = () => {
    onType('');
    onHide();
  };
  return (
    <BottomSheet visible={visible} onClose={onHide}>
      <SheetHead title={title} onClose={close} />
      <SearchField
        autoFocus
        accessibilityLabel={placeholder}
        placeholder={placeholder}
        value={text}
        onChangeText={onType}
        searching={searching}
      />
      {children}
      {doing && (
        <View style={common.row}>
          <ActivityIndicator color={theme.colors.brand.primary} />
          <Text style={common.detail}>{doing}</Text>
        </View>
      )}
    </BottomSheet>
  );
}
