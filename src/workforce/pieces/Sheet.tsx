import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { IconButton } from '@/ui/buttons/IconButton';
import { look } from './look';

/** A sheet that scrolls, and that a stray tap beside it doesn't close. It is open for as long as it is drawn. */
export const Sheet = ({
  title,
  onClose,
  children,
}: {
  title: string;
  onClose: () => void;
  children: ReactNode;
}) => (
  <BottomSheet visible firm onClose={onClose}>
    <View style={look.spread}>
      <Text accessibilityRole="header" style={look.title}>
        {title}
      </Text>
      <IconButton look="quiet" icon="close" label="Close" onPress={onClose} />
    </View>
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
      {children}
    </ScrollView>
  </BottomSheet>
);

const styles = StyleSheet.create({ body: { gap: 12, paddingBottom: 4 } });
