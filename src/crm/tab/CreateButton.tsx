import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { IconTile } from '@/ui/cards/IconTile';
import { common } from '../cards';
import { HeaderButton } from './CrmHeader';
import { CRM_PALETTE, tinted } from './palette';
import { useLink } from './useLink';

const CREATE_ACTIONS = [
  {
    label: 'Add Lead',
    hint: 'Capture an inquiry and where it came from',
    route: 'LeadForm',
    icon: 'person-add-outline',
    tint: 'blue',
  },
  {
    label: 'Add Customer',
    hint: 'Create a customer record',
    route: 'CustomerCreate',
    icon: 'people-outline',
    tint: 'green',
  },
  {
    label: 'New Session',
    hint: 'Start a showroom or site visit',
    route: 'CustomerSelect',
    icon: 'play-circle-outline',
    tint: 'orange',
  },
  {
    label: 'New Quote',
    hint: 'Price an opportunity',
    route: 'QuoteForm',
    icon: 'document-text-outline',
    tint: 'purple',
  },
  {
    label: 'Log Activity',
    hint: 'Record a call, meeting or note',
    route: 'LogActivity',
    icon: 'calendar-outline',
    tint: 'amber',
  },
  {
    label: 'Schedule Visit',
    hint: 'Plan a visit and set the reminder',
    route: 'ScheduleVisit',
    icon: 'location-outline',
    tint: 'teal',
  },
  {
    label: 'Broadcast',
    hint: 'Message a customer segment on WhatsApp',
    route: 'Broadcast',
    icon: 'send-outline',
    tint: 'pink',
  },
] as const;

/** The plus and its sheet; nothing for a role that may create nothing. */
export function CreateButton() {
  const link = useLink();
  const [open, setOpen] = useState(false);
  const offered = CREATE_ACTIONS.flatMap((action) => {
    const go = link(action.route, action.route === 'QuoteForm' ? {} : undefined);
    return go ? [{ ...action, go }] : [];
  });
  if (!offered.length) return null;
  const choose = (go: () => void) => {
    setOpen(false);
    // Waits until the sheet has begun to close. Otherwise it would cover the next screen.
    requestAnimationFrame(go);
  };
  return (
    <>
      <HeaderButton
        icon="plus"
        label="Create — add a lead, customer, session, quote or activity"
        onPress={() => setOpen(true)}
      />
      <BottomSheet visible={open} onClose={() => setOpen(false)} title="Create">
        <ScrollView>
          {offered.map(({ label, hint, icon, tint, go }) => (
            <Pressable
              key={label}
              accessibilityRole="button"
              accessibilityLabel={`${label}. ${hint}`}
              onPress={() => choose(go)}
              style={[common.row, styles.action]}
            >
              <IconTile round icon={icon} {...tinted(tint)} />
              <View style={common.fill}>
                <Text style={common.title}>{label}</Text>
                <Text style={common.small}>{hint}</Text>
              </View>
              <Feather name="chevron-right" size={18} color={CRM_PALETTE.inkFaint} />
            </Pressable>
          ))}
        </ScrollView>
      </BottomSheet>
    </>
  );
}

const styles = StyleSheet.create({ action: { paddingVertical: 9 } });
