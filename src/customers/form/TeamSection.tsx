import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAuth } from '@/app/signin/useAuth';
import { Avatar, SOFT_GREEN } from '@/ui/cards/Avatar';
import { chosenState } from '@/ui/chosenState';
import { Button } from '@/ui/kit';
import { Interrupted } from '@/ui/notices/Interrupted';
import { useRead } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { loadTeamMembers } from '../service/customerLookups';
import { CollapsibleSection, formStyles } from './formParts';
import type { CustomerForm } from './useCustomerForm';

const { brand, neutral } = theme.colors;

export function TeamSection({ form }: { form: CustomerForm }) {
  const { companyId = '' } = useAuth();
  const [wanted, setWanted] = useState(false);
  const team = useRead({
    question: ['team members', companyId],
    read: () => loadTeamMembers(companyId),
    enabled: wanted,
    fresh: true,
    logAs: 'Error loading team members:',
  });
  const members = team.data ?? [];
  const assigned = form.values.assigned_sales_rep_id;
  const assign = (id: string | null) => form.change({ assigned_sales_rep_id: id });

  return (
    <CollapsibleSection
      title="Assign Team Member"
      icon="👥"
      badge={assigned ? 'Assigned' : 'Optional'}
      {...form.section('salesRep')}
    >
      <Text style={formStyles.hint}>
        Optional: Assign a team member to handle this customer. You can also assign later.
      </Text>
      {team.status === 'failed' && (
        <Interrupted flush error={team.error} stale={false} onRetry={team.retry} />
      )}
      {!members.length && (
        <Button
          title="Load Team Members"
          variant="secondary"
          icon="feather:users"
          loading={team.reading}
          onPress={wanted ? team.retry : () => setWanted(true)}
        />
      )}
      {members.length > 0 && assigned && (
        <Button title="Clear Assignment" variant="ghost" size="sm" onPress={() => assign(null)} />
      )}
      {members.map(({ id, name, role }) => (
        <Pressable
          key={id}
          accessibilityRole="button"
          {...chosenState(id === assigned)}
          onPress={() => assign(id)}
          style={[formStyles.row, styles.member, id === assigned && styles.assigned]}
        >
          <Avatar name={name} letters={1} size={40} tone={SOFT_GREEN} />
          <View style={formStyles.fill}>
            <Text numberOfLines={1} style={formStyles.strong}>
              {name}
            </Text>
            {role ? (
              <Text numberOfLines={1} style={formStyles.hint}>
                {role}
              </Text>
            ) : null}
          </View>
          {id === assigned && <Feather name="check-circle" size={20} color={brand.primary} />}
        </Pressable>
      ))}
    </CollapsibleSection>
  );
}

const styles = StyleSheet.create({
  member: { padding: 8, borderWidth: 1, borderRadius: theme.radius.md, borderColor: neutral.border },
  assigned: { borderColor: brand.primary },
});
