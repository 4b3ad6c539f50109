import { View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { SearchField } from '@/ui/fields/SearchField';
import { Segments } from '@/ui/fields/Segments';
import { onGround } from '@/ui/ink';
import { FilterChips } from '@/ui/list/FilterChips';
import { PeriodFilterBanner } from '@/ui/list/periodFilter';
import { capitalised } from '@/ui/words';
import { DayRangeTag } from '../calendar/dayRange';
import { common } from '../commonStyles';
import { hasStatus } from '../sessions/sessionListItem';
import type { Board } from './useBoard';

const STATUSES = ['all', 'completed', 'transferred', 'abandoned'];
const PLACEHOLDER = 'Search session, customer, salesman...';

/** "Active (3)", or "Active" until the sessions are read. */
const counted = (label: string, rows?: readonly unknown[]) => (rows ? `${label} (${rows.length})` : label);

/** The tabs, the period that the board was opened for, and the history's filters. */
export function BoardHead({ board }: { board: Board }) {
  const { tab, active, ended, range } = board;
  const tabs = [
    { value: 'active', label: counted('Active', active.data) },
    { value: 'history', label: counted('History', ended) },
  ] as const;
  const pickStart = () => range.pick('from');
  return (
    <>
      <View style={common.head}>
        <Segments options={tabs} selected={tab} onSelect={board.setTab} />
      </View>
      <PeriodFilterBanner {...board.period} onClear={board.clearPeriod} />
      {tab === 'history' && (
        <>
          <FilterChips
            chips={STATUSES.map((key) => ({
              key,
              label: counted(capitalised(key), ended?.filter(hasStatus(key))),
            }))}
            selected={board.status}
            onSelect={board.setStatus}
          />
          <View style={common.head}>
            <View style={common.row}>
              <SearchField
                accessibilityLabel={PLACEHOLDER}
                placeholder={PLACEHOLDER}
                value={board.text}
                onChangeText={board.setText}
                containerStyle={common.fill}
              />
              <IconButton
                icon="calendar-outline"
                label="Filter by date"
                color={onGround.text}
                dot={range.isSet}
                onPress={pickStart}
              />
            </View>
            <DayRangeTag range={range} onPress={pickStart} />
          </View>
        </>
      )}
    </>
  );
}
