/*
 * Checks how a revisit profile is worked out from visit dates and from the last session, with
 * today fixed at 1 May 2024.
 */
import { computeRevisitProfile } from './revisitProfile';

const today = '2024-05-01';

// In the third case two different earlier days make this visit number 3, and 20 April lies 11 days
// back. The last case has a date after today, which counts as today.
test.each([
  [[], false, 1, null],
  [['2024-05-01', '2024-05-01'], true, 1, 0],
  [['2024-04-20T09:00:00Z', '2024-04-01', '2024-04-01'], true, 3, 11],
  [['2024-04-30', '2024-05-01'], true, 2, 0],
  [['2024-05-02'], true, 1, 0],
])('visits on %j: revisit %s, number %i, %s days ago', (priorVisitDates, is_revisit, visit_number, days) => {
  expect(computeRevisitProfile({ priorVisitDates, lastSession: null, today })).toMatchObject({
    is_revisit,
    visit_number,
    days_since_last_visit: days,
  });
});

// Month index 4 is May, so 23:50 on 30 April falls on the day before.
test.each([
  ['active', new Date(2024, 4, 1, 0, 10), true],
  ['active', new Date(2024, 3, 30, 23, 50), false],
  ['completed', new Date(2024, 4, 1, 9), false],
])("a session that is %s since %s on the phone's clock runs today: %s", (status, started, runs) => {
  const lastSession = { id: 's', salesman_worker_id: 'w', status, started_at: started.toISOString() };
  expect(computeRevisitProfile({ priorVisitDates: [], lastSession, today })).toMatchObject({
    prior_active_session_today: runs,
    previous_salesman_worker_id: 'w',
  });
});
