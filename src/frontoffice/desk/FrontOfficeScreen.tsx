/*
 * Puts the reception screen together from one desk object, which useDesk creates and which the
 * header, the tabs, the menus and the calendars all read. A button sets desk.popup, the menu or
 * calendar of that name becomes visible, and its choice goes back into the team, queue or log
 * state. As popup holds a single name, two of these can't be open together. The sheet for logging
 * a visit stands apart from this and has its own open flag in desk.visitForm.
 */
import { View } from 'react-native';
import { Segments } from '@/ui/fields/Segments';
import { Loading } from '@/ui/notices/Notice';
import { FloatingScreen, type ScreenFrame } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { AssigningOverlay } from '../assign/AssigningOverlay';
import { AssignTab } from '../assign/AssignTab';
import { DayFilterCalendar } from '../calendar/DayFilterCalendar';
import { common } from '../commonStyles';
import { QueueTab } from '../queue/QueueTab';
import { LogVisitSheet } from '../visits/LogVisitSheet';
import { VisitsTab } from '../visits/VisitsTab';
import { type Employee, WithEmployee } from '../WithEmployee';
import { deskHeader } from './deskHeader';
import { DepartmentMenu, StatusMenu } from './menus';
import { type Desk, useDesk } from './useDesk';

const TITLE = 'Front Office';

/** The reception: who has come in, who is free, which sessions run, and the visit log. */
export const FrontOfficeScreen = () => (
  <WithEmployee title={TITLE}>{(employee) => <FrontOffice {...employee} />}</WithEmployee>
);

/**
 * A component of its own because useDesk is a hook and needs the employee, which WithEmployee
 * hands to a render function, where hooks may not be called.
 */
function FrontOffice(employee: Employee) {
  const desk = useDesk(employee);
  const { popup, team, queue, log } = desk;
  // One closer serves both menus and both calendars, since clearing popup hides whichever is open.
  const onClose = () => desk.show(null);
  // The calendars stay mounted while hidden, so each remembers its own month. While the desk
  // loads, the notice takes the place of the tab alone; the menus and calendars remain in the
  // tree.
  return (
    <View style={common.fill}>
      <FloatingScreen title={TITLE} {...deskHeader(desk)}>
        {(frame) => (
          <>
            {desk.loading ? <Loading label="Loading..." /> : <ShownTab desk={desk} frame={frame} />}
            <DepartmentMenu
              visible={popup === 'departments'}
              top={frame.contentInset.paddingTop}
              team={team}
              onClose={onClose}
            />
            <StatusMenu
              visible={popup === 'statuses'}
              top={frame.contentInset.paddingTop}
              queue={queue}
              onClose={onClose}
            />
          </>
        )}
      </FloatingScreen>
      <DayFilterCalendar
        visible={popup === 'sessionDay'}
        day={queue.filter.day}
        clearLabel="Clear"
        onChange={(day) => queue.narrow({ day })}
        onClose={onClose}
      />
      <DayFilterCalendar
        visible={popup === 'visitDay'}
        day={log.day}
        clearLabel="All Dates"
        onChange={log.pick}
        onClose={onClose}
      />
      <LogVisitSheet companyId={employee.companyId} state={desk.visitForm} />
      {desk.assigning.busy && <AssigningOverlay />}
    </View>
  );
}

/**
 * Mounts just the tab that is selected. Changing tabs unmounts the previous one together with its
 * local state, so whatever must outlast the change belongs in useDesk.
 */
function ShownTab({ desk, frame }: { desk: Desk; frame: ScreenFrame }) {
  const { tab, show, loadInitialData } = desk;
  // The values must be those of the Tab type in useDesk, because onSelect passes them straight to
  // setTab. The queue's label comes from its own state and can change between renders.
  const options = [
    { value: 'assign', label: 'Assign' },
    { value: 'queue', label: desk.queue.tabLabel },
    { value: 'visits', label: 'Visits' },
  ] as const;
  // The row of tabs is handed down as an element, not drawn above the tab, so that each tab can
  // place it inside its own scrolling list.
  const shared = {
    frame,
    tabRow: (
      <Segments
        options={options}
        selected={tab}
        onSelect={desk.setTab}
        color={theme.colors.semantic.danger}
      />
    ),
  };

  if (tab === 'assign')
    return <AssignTab {...shared} team={desk.team} assigning={desk.assigning} onRefresh={loadInitialData} />;
  if (tab === 'queue')
    return (
      <QueueTab
        {...shared}
        queue={desk.queue}
        onCalendar={() => show('sessionDay')}
        onRefresh={loadInitialData}
      />
    );
  // No test guards this last case: a value added to Tab without a branch above would show the
  // visits.
  return (
    <VisitsTab
      {...shared}
      log={desk.log}
      onCalendar={() => show('visitDay')}
      onLogVisit={() => desk.visitForm.edit({ open: true })}
    />
  );
}
