import { useEffect, useState } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { formatCurrency } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { PagedList } from '@/ui/list/PagedList';
import { ReadList } from '@/ui/list/ReadList';
import { Loading, Notice } from '@/ui/notices/Notice';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen, type ScreenFrame } from '@/ui/screen/FloatingScreen';
import { DayRangePicker } from '../calendar/dayRange';
import type { SessionListItem } from '../sessions/sessionListItem';
import { useSessionsChanged } from '../sessions/useSessionsChanged';
import { type Employee, WithEmployee } from '../WithEmployee';
import { BoardHead } from './BoardHead';
import { ActiveCard, HistoryCard } from './cards';
import { EndSessionSheet } from './EndSessionSheet';
import { type Board, useBoard } from './useBoard';

const LOADING = 'Loading sessions...';
const FAILED = "Couldn't load sessions";

/** The showroom's sessions: those that run, and those that have ended. */
export function SessionsScreen() {
  const leave = useLeaveScreen();
  return (
    <WithEmployee title="Sessions" onBack={leave}>
      {(employee) => <Sessions {...employee} />}
    </WithEmployee>
  );
}

function Sessions(employee: Employee) {
  const leave = useLeaveScreen();
  const board = useBoard(employee);
  const sessionsChanged = useSessionsChanged();
  const [ending, setEnding] = useState<string | null>(null);
  const onEnded = (sessionId: string) => {
    setEnding((now) => (now === sessionId ? null : now));
    board.active.change((sessions) => sessions.filter(({ id }) => id !== sessionId));
    void sessionsChanged();
  };

  return (
    <FloatingScreen
      title="Sessions"
      subtitle={board.active.data ? summaryOf(board.active.data) : ' '}
      onBack={leave}
      actions={<HeaderAction icon="refresh-outline" label="Refresh" onPress={board.refresh} />}
    >
      {(frame) => (
        <>
          {board.tab === 'active' ? (
            <ActiveList board={board} frame={frame} onEnd={setEnding} />
          ) : (
            <HistoryList board={board} frame={frame} />
          )}
          <DayRangePicker onward range={board.range} />
          {ending && (
            <EndSessionSheet
              key={ending}
              sessionId={ending}
              onEnded={onEnded}
              onClose={() => setEnding(null)}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

function summaryOf(active: SessionListItem[]) {
  const value = sumBy(active, (session) => session.total_enquiry_value);
  return `${active.length} active${value > 0 ? ` · ${formatCurrency(value)}` : ''}`;
}

interface ListProps {
  board: Board;
  frame: ScreenFrame;
}

function ActiveList({ board, frame, onEnd }: ListProps & { onEnd: (sessionId: string) => void }) {
  const { active, everybody } = board;
  // The cards count their minutes whenever they are drawn.
  const [minute, setMinute] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => setMinute((before) => before + 1), 60_000);
    return () => clearInterval(timer);
  }, []);

  return (
    <ReadList
      frame={frame}
      read={active}
      data={active.data}
      extraData={minute}
      onRefresh={board.refresh}
      renderItem={({ item }) => (
        <ActiveCard session={item} everybody={everybody} onEnd={() => onEnd(item.id)} />
      )}
      head={<BoardHead board={board} />}
      empty={
        <Notice
          icon="people-outline"
          title="No Active Sessions"
          message="Sessions will appear here when customers visit"
        />
      }
      loading={LOADING}
      failedTitle={FAILED}
    />
  );
}

function HistoryList({ board, frame }: ListProps) {
  const { status, everybody } = board;
  return (
    <PagedList
      {...frame.scrollProps}
      contentContainerStyle={frame.contentInset}
      list={board.history}
      renderItem={({ item }) => <HistoryCard session={item} everybody={everybody} />}
      ListHeaderComponent={<BoardHead board={board} />}
      loading={<Loading label={LOADING} />}
      failedTitle={FAILED}
      empty={
        <Notice
          icon="time-outline"
          title="No Sessions Found"
          message={status === 'all' ? 'Past sessions will appear here' : `No ${status} sessions`}
        />
      }
    />
  );
}
