/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { workerId } from '@backend/demo/workforce/workers';
import { insert } from '@backend/testing/rows';
import { toggleChecklistItem } from '@/operations/tasks/checklist';
import { deleteTaskComment, updateTaskComment } from '@/operations/tasks/comments';
import { updateTaskStatus } from '@/operations/tasks/tasks';
import { updateDevice } from '@/workforce/administration/devices';
import { cancelCorrectionRequest } from '@/workforce/attendance/corrections';
import { acknowledgeAlert, resolveAlert } from '@/workforce/compliance/alerts';
import { approveLeaveApplication, rejectLeaveApplication } from '@/workforce/leave/leave';
import { press, testPresses } from './everyPress';

/**
 * Checks the changes people make to leaves, attendance corrections, alerts, tasks, comments and
 * devices. Apart from the leave, which comes from the demo data, the rows are inserted once before
 * the tests under ids made with demoId. The table given to testPresses then ties each action to
 * its row and to the outcome expected for one or two arguments.
 */
const OASIS = demoId('company:oasis');
const [HANA, LAYLA] = [demoId('user:hana'), demoId('user:layla')];
const LEAVE = demoId('leave:reem:0');
/**
 * map returns a plain string array, so the cast promises six entries to the compiler. Nothing
 * checks that promise: with a name removed from the list, the last constant would be undefined.
 */
const [TASK, ITEM, COMMENT, ALERT, CORRECTION, DEVICE] = [
  'task',
  'item',
  'comment',
  'alert',
  'correction',
  'device',
].map(demoId) as [string, string, string, string, string, string];

/**
 * Shared by the alert and the correction, so both belong to the same worker of the same company.
 */
const ofSara = { company_id: OASIS, worker_id: workerId('sara') };
beforeAll(async () => {
  // The task comes before its checklist item and comment, which both carry its id.
  await insert('tasks', [{ id: TASK, company_id: OASIS, title: 'Count the handles' }]);
  await insert('task_checklist_items', [{ id: ITEM, task_id: TASK, item_text: 'Brass' }]);
  await insert('task_comments', [{ id: COMMENT, company_id: OASIS, task_id: TASK, content: 'Begun' }]);
  await insert('wos_compliance_alerts', [{ id: ALERT, ...ofSara, title: 'Visa', due_date: '2025-03-01' }]);
  await insert('wos_attendance_correction_requests', [
    { id: CORRECTION, ...ofSara, work_date: '2025-03-10', requested_status: 'present', reason: 'Forgot' },
  ]);
  await insert('wos_devices', [{ id: DEVICE, company_id: OASIS, device_name: 'Gate' }]);
});

testPresses(OASIS, [HANA, LAYLA], {
  'approve a leave': press<string | null>({
    row: ['wos_leave_applications', LEAVE],
    one: [null, { status: 'approved', approver_id: HANA }],
    other: ['Stock-taking', 'already been approved'],
    // The argument picks the action: null approves, a reason rejects. The second outcome is a text
    // rather than columns, because rejecting a leave that has just been approved must be refused
    // with that message.
    press: (rejection) =>
      rejection
        ? rejectLeaveApplication(LEAVE, rejection)
        : approveLeaveApplication(OASIS, LEAVE, 'hana@oasis.example'),
  }),
  'reject a leave': press<string>({
    row: ['wos_leave_applications', LEAVE],
    one: ['Stock-taking', { status: 'rejected', rejection_reason: 'Stock-taking' }],
    other: ['The sale begins', { status: 'rejected', rejection_reason: 'The sale begins' }],
    // Both reasons end in the status rejected, so rejection_reason is what tells the two presses
    // apart.
    press: (reason) => rejectLeaveApplication(LEAVE, reason),
  }),
  'withdraw a correction of attendance': press({
    row: ['wos_attendance_correction_requests', CORRECTION],
    one: [null, { status: 'cancelled' }],
    other: null,
    // The worker passed here must be the one the correction was inserted for, hence sara in both
    // places.
    press: () => cancelCorrectionRequest(OASIS, CORRECTION, workerId('sara')),
  }),
  'move an alert': press<typeof resolveAlert>({
    row: ['wos_compliance_alerts', ALERT],
    one: [acknowledgeAlert, { status: 'acknowledged' }],
    other: [resolveAlert, { status: 'resolved' }],
    // The argument is the function itself. Acknowledging and resolving are both called with the
    // alert's id alone, so one entry can set them against each other.
    press: (move) => move(ALERT),
  }),
  'move a task': press<'done' | 'in_progress'>({
    row: ['tasks', TASK],
    one: ['done', { status: 'done' }],
    other: ['in_progress', { status: 'in_progress' }],
    press: (status) => updateTaskStatus(TASK, status, 'todo'),
  }),
  'tick an item': press<boolean>({
    row: ['task_checklist_items', ITEM],
    one: [true, { is_completed: true, completed_at: expect.any(String) }],
    other: [false, { is_completed: false, completed_at: null }],
    // The time of ticking cannot be known in advance, so any string will do for completed_at.
    // Unticking must clear it back to null.
    press: (isDone) => toggleChecklistItem(ITEM, isDone),
  }),
  'edit a comment': press<string>({
    row: ['task_comments', COMMENT],
    one: ['Half done', { content: 'Half done', is_edited: true }],
    other: ['Done', { content: 'Done' }],
    // The first edit must also mark the comment as edited; for the second, the new content is
    // enough.
    press: (content) => updateTaskComment(COMMENT, content),
  }),
  'delete a comment': press({
    row: ['task_comments', COMMENT],
    one: [null, { deleted: true }],
    other: null,
    press: () => deleteTaskComment(COMMENT),
  }),
  'edit a device': press<string>({
    row: ['wos_devices', DEVICE],
    one: ['offline', { status: 'offline' }],
    other: ['online', { status: 'online' }],
    // The device is inserted without a status, so the value found afterwards is the one the press
    // wrote.
    press: (status) => updateDevice(DEVICE, { status }),
  }),
});
