/** No screen uses this file yet. */

import { readActiveUsers } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { ownRow } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import type { AssignableUser, RoleRecord, TaskTriggerRuleRecord } from './records';
import { addOne, deleteOne, readOne, updateOne, withoutEmpty } from './taskRows';

const TABLE = 'task_trigger_rules';

export interface TriggerRuleInput {
  ruleName: string;
  triggerEvent: string;
  entityType: string;
  description?: string | null;
  conditionJson?: object | null;
  taskTemplateId?: string | null;
  customTaskConfig?: object | null;
  autoAssignToRoleId?: string | null;
  autoAssignToUserId?: string | null;
  delayHours?: number | null;
  dueDateOffsetHours?: number | null;
  isActive?: boolean | null;
}

/** What is undefined isn't sent. */
const columnsOf = (rule: Partial<TriggerRuleInput>) => ({
  rule_name: rule.ruleName || undefined,
  trigger_event: rule.triggerEvent || undefined,
  entity_type: rule.entityType || undefined,
  description: rule.description,
  condition_json: rule.conditionJson,
  task_template_id: rule.taskTemplateId,
  custom_task_config: rule.customTaskConfig,
  auto_assign_to_role_id: rule.autoAssignToRoleId,
  auto_assign_to_user_id: rule.autoAssignToUserId,
  delay_hours: rule.delayHours,
  due_date_offset_hours: rule.dueDateOffsetHours,
  is_active: rule.isActive,
});

export const getTriggerRules = (
  companyId: string,
  {
    triggerEvent,
    entityType,
    isActive,
  }: { triggerEvent?: string; entityType?: string; isActive?: boolean } = {},
) =>
  trying('fetch trigger rules', () =>
    readAll<TaskTriggerRuleRecord>(() =>
      supabase
        .from(TABLE)
        .select()
        .eq('company_id', companyId)
        .match(withoutEmpty({ trigger_event: triggerEvent, entity_type: entityType, is_active: isActive }))
        .order('rule_name'),
    ),
  );

export const createTriggerRule = (companyId: string, rule: TriggerRuleInput) =>
  trying('create trigger rule', () =>
    addOne<TaskTriggerRuleRecord>(TABLE, {
      ...columnsOf(rule),
      company_id: companyId,
      delay_hours: rule.delayHours || 0,
      is_active: rule.isActive !== false,
    }),
  );

/** Null clears a column; an empty name, event or entity type leaves the old one. */
export const updateTriggerRule = (ruleId: string, changes: Partial<TriggerRuleInput>) =>
  trying<TaskTriggerRuleRecord>('update trigger rule', () => {
    const columns = columnsOf(changes);
    return Object.values(columns).every((value) => value === undefined)
      ? readOne(TABLE, ownRow(ruleId))
      : updateOne(TABLE, ownRow(ruleId), columns);
  });

export const deleteTriggerRule = (ruleId: string) =>
  trying('delete trigger rule', () => deleteOne(TABLE, ownRow(ruleId)));

export async function toggleTriggerRule(ruleId: string, isActive: boolean): Promise<void> {
  await trying('toggle trigger rule', () => updateOne(TABLE, ownRow(ruleId), { is_active: isActive }));
}

export const getRolesForTriggerAssignment = (companyId: string) =>
  trying('fetch roles', () =>
    readAll<RoleRecord>(() =>
      supabase.from('roles').select('id, name, display_name').eq('company_id', companyId).order('name'),
    ),
  );

type UserWithRoles = Omit<AssignableUser, 'role_name'> & { user_roles: { role_name: string }[] };

/** The active employees who have a role. */
export async function getUsersForTriggerAssignment(companyId: string): Promise<AssignableUser[]> {
  const users = await trying('fetch users', () =>
    readActiveUsers<UserWithRoles>(companyId, 'id, name, email, user_roles!inner(role_name)'),
  );
  return users.map(({ user_roles, ...user }) => ({ ...user, role_name: user_roles[0]?.role_name }));
}
