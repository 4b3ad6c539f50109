/** @jest-environment ./backend/testing/environment.ts */

import { insert, sql } from '@backend/testing/rows';
import { supabase } from '@/app/backend/client';
import { createTaskAttachment, deleteTaskAttachment, getTaskAttachments } from './attachments';
import { addChecklistItem, fetchChecklistItems, toggleChecklistItem } from './checklist';
import {
  addTaskComment,
  createTaskComment,
  deleteTaskComment,
  fetchTaskActivities,
  getTaskComments,
  updateTaskComment,
} from './comments';
import {
  assignTask,
  createTask,
  deleteTask,
  fetchTaskById,
  fetchTasksForEmployee,
  getOverdueTasks,
  getTaskCounts,
  updateTaskStatus,
} from './tasks';
import { createTaskFromTemplate, getSOPs, getTaskTemplates } from './templates';
import { addCompany, companyId, otherCompanyId, sara, startOver, tariq } from './testRows';

beforeAll(addCompany);
beforeEach(startOver);
// Puts the real `fetch` back even when a test fails halfway, so a mock can't leak into the next
// one.
afterEach(() => jest.restoreAllMocks());

const titles = (tasks: { title: string }[]) => tasks.map(({ title }) => title);
/**
 * Gives only the id, for tests that need some task and don't care about its content.
 */
const newTask = async () => (await createTask(companyId, { title: 'Dust', assigned_to: sara })).id;

test('an employee has the tasks given to them and by them, in their own company', async () => {
  // Each title says why the task should or shouldn't appear, so a failed comparison names the
  // filter that is wrong.
  const tasks = [
    { title: 'own', assigned_to: sara },
    { title: 'given', assigned_to: tariq, assigned_by: sara },
    { title: 'odd', assigned_to: sara, status: 'pending' },
    { title: 'finished', assigned_to: sara, status: 'done' },
    { title: 'deleted', assigned_to: sara, is_deleted: true },
    { title: 'of another', assigned_to: tariq },
    { title: 'elsewhere', assigned_to: sara, company_id: otherCompanyId },
  ];
  // The position sets the dates: "own" is due on 2020-02-01, "odd" on 2020-02-03. The task is
  // spread last, so that "elsewhere" can replace the default company.
  await insert(
    'tasks',
    tasks.map((task, index) => ({
      company_id: companyId,
      due_date: `2020-02-0${index + 1}`,
      created_at: `2020-01-0${index + 1}`,
      ...task,
    })),
  );
  // Newest first, so the reverse of the order above. "given" is here because Sara assigned it,
  // though Tariq has it.
  expect(titles(await fetchTasksForEmployee(companyId, sara))).toEqual(['finished', 'odd', 'given', 'own']);
  // Leaving out what she gave away drops "given", and the status drops "odd" and "finished".
  expect(
    titles(await fetchTasksForEmployee(companyId, sara, { includeCreated: false, status: 'todo' })),
  ).toEqual(['own']);
  // The longest overdue comes first. The unknown status "pending" still counts as unfinished,
  // while "given" is Tariq's to do.
  expect(titles(await getOverdueTasks(companyId, sara))).toEqual(['own', 'odd']);
  // The two to do are "own" and "given". "odd" is in none of the four counts, so they add up to 3
  // for a list of 4 tasks.
  expect(await getTaskCounts(companyId, sara)).toEqual({ todo: 2, in_progress: 0, done: 1, cancelled: 0 });

  // Fetched with plain SQL, because the app's own reads are expected not to find this task.
  const [elsewhere] = await sql<{ id: string }>(`select id from tasks where title = 'elsewhere'`);
  await expect(fetchTaskById(elsewhere?.id ?? '')).rejects.toThrow('Failed to fetch task: ');
  // The update matches no row under the own company, and a change that finds none fails.
  await expect(deleteTask(elsewhere?.id ?? '')).rejects.toThrow('Failed to delete task: ');
});

test('a list is not cut at a thousand', async () => {
  // Slightly more than a thousand rows, so a read that stopped after one page of that size would
  // come out 3 short.
  await sql(
    `insert into tasks (company_id, title, assigned_to) select $1, n, $2 from generate_series(1, 1003) n`,
    [companyId, sara],
  );
  expect(await fetchTasksForEmployee(companyId, sara)).toHaveLength(1003);
});

test('a new task is to do, and names only the people it has', async () => {
  const task = await createTask(companyId, { title: 'Dust', created_by: sara });
  expect(task).toMatchObject({ status: 'todo', priority: 'medium', creator: { name: 'Sara' } });
  // The key must be absent and not null, which is what `toTask` takes care of.
  expect(task).not.toHaveProperty('assignee');
  // Answers nothing itself, so the task is fetched again to see the new person.
  await assignTask(task.id, tariq);
  expect((await fetchTaskById(task.id)).assignee).toEqual({
    id: tariq,
    name: 'Tariq',
    email: 'tariq@example.com',
  });
});

test('a move leaves alone what happened since, and a lost answer is no failure', async () => {
  const id = await newTask();
  // Kept before the spy takes its place, so that the mock can still send the real request.
  const send = globalThis.fetch;
  // The first request reaches the backend and is carried out, but its answer is thrown away, as
  // when a connection drops. Later requests go through as usual.
  jest.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    await send(...request);
    throw new TypeError('Network request failed');
  });
  // Must resolve although the answer was lost, since the task has in fact been moved.
  await updateTaskStatus(id, 'done', 'todo');
  await expect(updateTaskStatus(id, 'in_progress', 'todo')).rejects.toThrow('Failed to update task status: ');
  expect((await fetchTaskById(id)).status).toBe('done');
});

test('a template brings its checklist, which grows at the end', async () => {
  // The checklist is a Postgres array of two texts, which should become the items at places 0 and
  // 1.
  const [template] = await sql<{ id: string }>(
    `insert into task_templates (company_id, name, checklist) values ($1, 'Close up', '{Lights,Door}') returning id`,
    [companyId],
  );
  await insert('standard_operating_procedures', [{ company_id: companyId, title: 'Old', is_current: false }]);
  // An empty category is dropped by `withoutEmpty` and so doesn't narrow the list.
  expect(await getTaskTemplates(companyId, { category: '' })).toHaveLength(1);
  // False isn't empty and stays a condition. The template is active, so nothing matches.
  expect(await getTaskTemplates(companyId, { isActive: false })).toEqual([]);
  expect(titles(await getSOPs(companyId, { isCurrent: false }))).toEqual(['Old']);
  // The template exists, but belongs to the first company.
  await expect(createTaskFromTemplate(template?.id ?? '', otherCompanyId)).rejects.toThrow(
    'Task template not found',
  );

  // The answer is typed as unknown, so it is turned into text before it serves as a task id.
  const id = String(await createTaskFromTemplate(template?.id ?? '', companyId, { assignedTo: sara }));
  const alarm = await addChecklistItem(id, 'Alarm');
  await toggleChecklistItem(alarm.id, true);
  // Index 2 is "Alarm", which follows the two items from the template.
  expect((await fetchChecklistItems(id))[2]?.completed_at).toEqual(expect.any(String));
  await toggleChecklistItem(alarm.id, false);
  expect(await fetchChecklistItems(id)).toMatchObject([
    { item_text: 'Lights', sort_order: 0 },
    { item_text: 'Door', sort_order: 1 },
    { item_text: 'Alarm', sort_order: 2, completed_at: null },
  ]);
  // A task without a checklist has no last place to add to, so its first item starts at 0.
  expect((await addChecklistItem(await newTask(), 'First')).sort_order).toBe(0);
});

test('comments carry their author, and an edit keeps the mentions', async () => {
  const id = await newTask();
  await addTaskComment(id, 'Begun');
  // No author was passed: Sara is the signed-in user here.
  expect(await fetchTaskActivities(id)).toMatchObject([{ comment: 'Begun', creator: { name: 'Sara' } }]);
  const comment = await createTaskComment(companyId, id, 'Look', { mentions: [tariq] });
  // Gives no mentions on purpose, and the list below must still hold Tariq.
  await updateTaskComment(comment.id, 'Look here');
  expect(await getTaskComments(id)).toMatchObject([
    { content: 'Look here', is_edited: true, mentions: [tariq], user: { name: 'Sara' } },
  ]);
  await deleteTaskComment(comment.id);
  expect(await getTaskComments(id)).toEqual([]);
});

test('an attachment keeps its file until its row is gone', async () => {
  const id = await newTask();
  const bucket = supabase.storage.from('task-attachments');
  // The file goes into the bucket first, because `createTaskAttachment` only records it.
  await bucket.upload('a.txt', new TextEncoder().encode('a'), { contentType: 'text/plain' });
  const file = { fileName: 'a.txt', fileSize: 1, fileType: 'text/plain', storagePath: 'a.txt' };
  const attachment = await createTaskAttachment(companyId, id, file, sara);

  // A row that refers to the attachment makes the database refuse the delete, which stages a
  // failure at just that step.
  await sql('create table holds (attachment_id uuid references task_attachments)');
  await sql('insert into holds values ($1)', [attachment.id]);
  await expect(deleteTaskAttachment(attachment.id)).rejects.toThrow('Failed to delete attachment: ');
  // The file must have survived, since the failed delete ends the function before it reaches the
  // bucket.
  expect(await sql('select name from storage.objects')).toEqual([{ name: 'a.txt' }]);

  // Lifts the reference, so the same call can now remove the row and then the file.
  await sql('drop table holds');
  await deleteTaskAttachment(attachment.id);
  expect(await getTaskAttachments(id)).toEqual([]);
  expect(await sql('select name from storage.objects')).toEqual([]);
});
