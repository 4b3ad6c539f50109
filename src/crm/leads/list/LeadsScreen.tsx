import Feather from '@expo/vector-icons/Feather';
import { useCallback, useMemo, useState } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import { OptionMenu } from '@/ui/list/OptionMenu';
import { PagedList } from '@/ui/list/PagedList';
import { PeriodFilterBanner } from '@/ui/list/periodFilter';
import { Loading, Notice } from '@/ui/notices/Notice';
import { AddButton } from '@/ui/screen/AddButton';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { LeadCard } from './LeadCard';
import { possibleDuplicates } from './leadList';
import { STAGE_FILTER_OPTIONS } from './stageFilters';
import { useLeads } from './useLeads';

export function LeadsScreen() {
  const floor = useAddButtonBottom();
  const navigation = useAppNavigation();
  const search = useHeaderSearch('Name, company or phone…');
  const { list, total, period, stage, setStage } = useLeads(search.search);
  const [menuOpen, setMenuOpen] = useState(false);
  const duplicates = useMemo(() => possibleDuplicates(list.rows), [list.rows]);
  const open = useCallback((leadId: string) => navigation.navigate('LeadDetail', { leadId }), [navigation]);

  return (
    <FloatingScreen
      title="Leads"
      subtitle={
        // When the backend is away, a gateway's error page can read as a count of 0.
        { ready: `${total.data} leads`, loading: 'Loading...', failed: 'Count unavailable' }[
          list.error ? 'failed' : total.status
        ]
      }
      replace={search.field}
      actions={
        <>
          {!search.field && <FloatingHeaderAction icon="search" label="Search" onPress={search.open} />}
          <FloatingHeaderAction
            icon="funnel-outline"
            label="Filter by stage"
            badge={stage !== 'all'}
            onPress={() => setMenuOpen(true)}
          />
        </>
      }
    >
      {({ scrollProps, contentInset }) => (
        <>
          <PagedList
            {...scrollProps}
            list={list}
            contentContainerStyle={{ ...contentInset, paddingBottom: contentInset.paddingBottom + 76 }}
            ListHeaderComponent={<PeriodFilterBanner {...period} onClear={period.clear} />}
            loading={<Loading label="Loading leads..." />}
            failedTitle="Could not load leads"
            empty={
              <Notice
                icon="people-outline"
                title="No Leads Found"
                message={search.text ? 'Try a different search term' : 'Add your first lead to get started'}
              />
            }
            renderItem={({ item }) => (
              <LeadCard lead={item} duplicate={duplicates.has(item.id)} onOpen={open} />
            )}
          />
          <AddButton label="Add Lead" bottom={floor} onPress={() => navigation.navigate('LeadForm')} />
          <OptionMenu
            visible={menuOpen}
            top={contentInset.paddingTop}
            onClose={() => setMenuOpen(false)}
            options={STAGE_FILTER_OPTIONS.map(({ key, label, color, icon }) => ({
              key,
              label,
              color,
              background: '#FFF7ED',
              icon: <Feather name={icon} size={16} color={color} />,
            }))}
            selected={stage}
            onSelect={setStage}
          />
        </>
      )}
    </FloatingScreen>
  );
}
