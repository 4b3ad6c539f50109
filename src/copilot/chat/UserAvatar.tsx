import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { getInitials } from '@/ui/display';
import { night } from '../night';

export function UserAvatar({ uri, name = '' }: { uri?: string; name?: string }) {
  const [isBroken, setBroken] = useState(false);
  if (uri && !isBroken)
    return <Image source={{ uri }} style={styles.circle} onError={() => setBroken(true)} />;
  const initials = getInitials(name.replace(/\s+/g, ' '));
  return (
    <View style={styles.circle}>
      {initials ? (
        <Text style={styles.initials}>{initials}</Text>
      ) : (
        <Ionicons name="person" size={16} color={night.text} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
    backgroundColor: night.line,
  },
  initials: { fontSize: 13, fontWeight: '700', color: night.bright },
});
