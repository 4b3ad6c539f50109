import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { FloatingScreen } from '../screen/FloatingScreen';

interface NoticeScreenProps extends Omit<ComponentProps<typeof FloatingScreen>, 'children'> {
  children: ReactNode;
}

/** A screen that shows only a notice or a loading spinner, centred below its header. */
export const NoticeScreen = ({ children, ...header }: NoticeScreenProps) => (
  <FloatingScreen {...header}>
    {({ contentInset }) => <View style={[styles.fill, contentInset]}>{children}</View>}
  </FloatingScreen>
);

const styles = StyleSheet.create({ fill: { flex: 1 } });
