/*
 * Draws an investigation as a card: its status if known, its title, and who opened it and has it
 * now.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Text, View } from 'react-native';
import { dotted } from '@/ui/words';
import { night } from '../night';
import type { Block } from './answerFormat';
import { look } from './blockStyles';

export function InvestigationBlock({
  block: { title, status, openedBy, assignedTo },
}: {
  block: Block<'investigation'>;
}) {
  // A missing name leaves its own empty value here instead of a phrase. With both names the line
  // reads "Opened by Sara · Assigned to Omar".
  const people = [openedBy && `Opened by ${openedBy}`, assignedTo && `Assigned to ${assignedTo}`];
  return (
    <View style={look.card}>
      <View style={look.row}>
        <Ionicons name="search" size={13} color={night.muted} />
        <Text numberOfLines={1} style={look.eyebrow}>
          {status ? `Investigation · ${status}` : 'Investigation'}
        </Text>
      </View>
      <Text style={look.title}>{title}</Text>
      <Text style={look.muted}>{dotted(...people)}</Text>
    </View>
  );
}
