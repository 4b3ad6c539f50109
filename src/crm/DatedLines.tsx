import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { common } from './cards';

interface DatedLinesProps {
  when: string;
  late?: boolean;
  children: ReactNode;
}

/** A row's lines with their day at the right, or below them where the phone is too narrow for both. */
export function DatedLines({ when, late, children }: DatedLinesProps) {
  const beside = useWindowDimensions().width >= 360;
  const day = <Text style={[common.small, beside && styles.beside, late && common.overdue]}>{when}</Text>;
  return (
    <>
      <View style={common.fill}>
        {children}
        {!beside && day}
      </View>
      {beside && day}
    </>
  );
}

const styles = StyleSheet.create({ beside: { maxWidth: 108, textAlign: 'right' } });
