/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { call } from '@/app/backend/commit/writes';
import { ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import type { OperatingProcedureRecord, TaskTemplateRecord } from './records';
import { readOne, withoutEmpty } from './taskRows';

/**
 * A filter that is left out or empty doesn't narrow the list. `isActive: false` does: it asks for
 * the inactive templates, while leaving it out gives both kinds.
 */
export const getTaskTemplates = (
  companyId: string,
  { taskType, category, isActive }: { taskType?: string; category?: string; isActive?: boolean } = {},
) =>
  trying('fetch task templates', () =>
    readAll<TaskTemplateRecord>(() =>
      supabase
        .from('task_templates')
        .select()
        .eq('company_id', companyId)
        .match(withoutEmpty({ task_type: taskType, category, is_active: isActive }))
        .order('name'),
    ),
  );

/**
 * All optional: without them the backend function gets just the template and the company.
 */
interface TemplateOptions {
  assignedTo?: string;
  linkedEntityType?: string;
  linkedEntityId?: string;
  dueDateOffsetHours?: number;
}

export const createTaskFromTemplate = (
  templateId: string,
  companyId: string,
  options: TemplateOptions = {},
) =>
  trying<unknown>('create task from template', async () => {
    // Holds all that the caller chose, options included, as the record of what this commit was
    // asked to do.
    const typed = { templateId, companyId, ...options };
    // The backend function does the whole job in one call, the checklist included, so the app
    // doesn't add the items one by one. One write gives one answer, hence the single element taken
    // from the list.
    const [answer] = await commit({ on: ['new', 'task from a template'], typed, counts: always }, [
      call('create_task_from_template', {
        p_template_id: templateId,
        p_company_id: companyId,
        p_assigned_to: options.assignedTo,
        p_linked_entity_type: options.linkedEntityType,
        p_linked_entity_id: options.linkedEntityId,
        p_due_date_offset_hours: options.dueDateOffsetHours,
      }),
    ]);
    // Passed on unchecked as unknown, so a caller must convert it before using it as the new
    // task's id.
    return answer;
  });

/**
 * The two flags work independently. A procedure can be asked for by either, both or neither.
 */
interface ProcedureFilters {
  category?: string;
  department?: string;
  isCurrent?: boolean;
  isArchived?: boolean;
}

/**
 * Without `isCurrent` and `isArchived` the list mixes old, current and archived procedures, so a
 * caller who wants those in force has to say so. Sorted by title.
 */
export const getSOPs = (
  companyId: string,
  { category, department, isCurrent, isArchived }: ProcedureFilters = {},
) =>
  trying('fetch SOPs', () =>
    readAll<OperatingProcedureRecord>(() =>
      supabase
        .from('standard_operating_procedures')
        .select()
        .eq('company_id', companyId)
        .match(withoutEmpty({ category, department, is_current: isCurrent, is_archived: isArchived }))
        .order('title'),
    ),
  );

/**
 * Fails when no row matches both the id and the own company, because `readOne` demands exactly
 * one. It doesn't look at the flags, so an archived procedure can be opened too.
 */
export const getSOPById = (procedureId: string) =>
  trying('fetch SOP', () =>
    readOne<OperatingProcedureRecord>('standard_operating_procedures', ownRow(procedureId)),
  );
