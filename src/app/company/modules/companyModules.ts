/*
 * Reads and changes which modules a company uses. Enabling asks the backend which dependencies are
 * still off, and disabling looks through the enabled modules for ones that need this one; either
 * can end in a refusal, which is returned before anything is written. Changes that pass go through
 * `commit`. Enabling several sorts them by dependency first and then takes them one at a time.
 */
import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { call, updateAll, upsert } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import { dataOf } from '@/app/backend/requests';
import { rowsOf } from './answers';
import { getModules, type ModuleRecord } from './catalogue';

interface EnabledModule {
  module_id: string;
}

interface CompanyModuleRecord {
  company_id: string;
  module_id: string;
  enabled: boolean;
  enabled_at: string | null;
  enabled_by: string | null;
  disabled_at: string | null;
  disabled_by: string | null;
}

interface ModuleDependency {
  dependency_name: string;
  is_enabled: boolean;
}

/**
 * A refusal is an answer with `success: false`, not an exception, so callers have to look at it.
 * Enabling fills `missing_dependencies` and disabling fills `dependent_modules`; both hold names
 * for the screen, while `module_id` is the id.
 */
interface ModuleChange {
  success: boolean;
  module_id: string;
  missing_dependencies?: string[];
  dependent_modules?: string[];
  warning?: string;
}

/** The modules that the company uses. Readers count a module as used while they don't know. */
export const getCompanyEnabledModules = (companyId: string): Promise<EnabledModule[]> =>
  rowsOf<EnabledModule>(supabase.rpc('get_company_enabled_modules', { p_company_id: companyId }));

/** No screen uses it yet. */
export const getCompanyModules = (companyId: string): Promise<CompanyModuleRecord[]> =>
  rowsOf<CompanyModuleRecord>(supabase.from('company_modules').select('*').eq('company_id', companyId));

/** No screen uses it yet. */
export async function isModuleEnabled(companyId: string, moduleId: string): Promise<boolean> {
  const match = { company_id: companyId, module_id: moduleId };
  const row = await dataOf<{ enabled: boolean | null } | null>(
    supabase.from('company_modules').select('enabled').match(match).maybeSingle(),
  );
  // A module without a row for this company counts as off, as does a null in the column.
  return row?.enabled ?? false;
}

const checkModuleDependencies = (companyId: string, moduleId: string): Promise<ModuleDependency[]> =>
  rowsOf<ModuleDependency>(
    supabase.rpc('check_module_dependencies', { p_company_id: companyId, p_module_id: moduleId }),
  );

/**
 * Names the change for `commit` by company and module, so enabling and disabling the same module
 * share `on` and differ in `typed`. `as const` keeps `on` a pair and not a plain array of strings.
 */
const pressOn = (companyId: string, moduleId: string, typed: 'enable' | 'disable') =>
  ({ on: ['company_modules', `${companyId} ${moduleId}`], typed }) as const;

/** No screen uses it yet. */
export async function enableModule(
  companyId: string,
  moduleId: string,
  userId: string,
): Promise<ModuleChange> {
  const missing = (await checkModuleDependencies(companyId, moduleId))
    .filter((dependency) => !dependency.is_enabled)
    .map((dependency) => dependency.dependency_name);
  if (missing.length)
    return {
      success: false,
      module_id: moduleId,
      missing_dependencies: missing,
      warning: `Enable these modules first: ${missing.join(', ')}`,
    };
  // The company may have no row for this module yet, or one from an earlier time, so the row is
  // upserted. The two nulls clear what an earlier `disableModule` left, which would otherwise
  // stand beside `enabled: true`.
  const row = {
    company_id: companyId,
    module_id: moduleId,
    enabled: true,
    enabled_at: nowIso(),
    enabled_by: userId,
    disabled_at: null,
    disabled_by: null,
  };
  await commit(pressOn(companyId, moduleId, 'enable'), [
    upsert('company_modules', row, ['company_id', 'module_id']),
  ]);
  return { success: true, module_id: moduleId };
}

/** No screen uses it yet. */
export async function disableModule(
  companyId: string,
  moduleId: string,
  userId: string,
): Promise<ModuleChange> {
  const { catalogue, enabled } = await readModules(companyId);
  if (catalogue.find((module) => module.id === moduleId)?.is_core)
    return { success: false, module_id: moduleId, warning: 'Core modules stay enabled' };
  // Looks only at direct dependencies, and only among modules that are on: one that is off doesn't
  // hold this one back.
  const dependents = enabled
    .filter((module) => module.dependencies?.includes(moduleId))
    .map((module) => module.name);
  if (dependents.length)
    return {
      success: false,
      module_id: moduleId,
      dependent_modules: dependents,
      warning: `These modules need it: ${dependents.join(', ')}`,
    };
  const row = { company_id: companyId, module_id: moduleId };
  // `enabled_at` and `enabled_by` aren't touched, so the row still tells who switched the module
  // on last.
  const off = { enabled: false, disabled_at: nowIso(), disabled_by: userId };
  await commit(pressOn(companyId, moduleId, 'disable'), [updateAll('company_modules', row, off)]);
  return { success: true, module_id: moduleId };
}

/** No screen uses it yet. Enables each module after the ones among them that it depends on. */
export async function enableModules(companyId: string, moduleIds: readonly string[], userId: string) {
  const success: string[] = [];
  const failed: ModuleChange[] = [];
  // One after another and not at once: the dependency check of each has to find the earlier ones
  // already enabled. A refusal doesn't stop the rest; those that need the refused module end up in
  // `failed` too.
  for (const moduleId of inDependencyOrder(moduleIds, await getModules())) {
    const change = await enableModule(companyId, moduleId, userId);
    if (change.success) success.push(moduleId);
    else failed.push(change);
  }
  return { success, failed };
}

/**
 * Walks depth first and adds a module after everything it needs. For outreach, crm and sales, the
 * visit to outreach goes on to crm and from there to sales, so they are added as sales, crm,
 * outreach. Wanted ids that are repeated come out once.
 */
function inDependencyOrder(wanted: readonly string[], catalogue: readonly ModuleRecord[]): string[] {
  const ordered = new Set<string>();
  const visited = new Set<string>();
  const visit = (id: string) => {
    if (visited.has(id)) return;
    // Marked before its dependencies are visited, so modules that need each other in a circle end
    // the walk instead of recursing without end.
    visited.add(id);
    // An id that the catalogue doesn't hold has no known dependencies, but keeps its place among
    // the wanted ones.
    for (const needed of catalogue.find((module) => module.id === id)?.dependencies ?? []) visit(needed);
    // A dependency that nobody asked for is walked through but not added, so nothing is enabled
    // unasked. The walk still counts: with outreach and sales wanted, sales comes first although
    // crm links them.
    if (wanted.includes(id)) ordered.add(id);
  };
  wanted.forEach(visit);
  return [...ordered];
}

/** No screen uses it yet. */
export async function initializeCompanyModules(companyId: string, businessModelId: string) {
  const names = { p_company_id: companyId, p_business_model_id: businessModelId };
  await commit({ on: ['companies', companyId], typed: { businessModelId } }, [
    call('initialize_company_modules', names),
  ]);
}

/** The catalogue, and the part of it that the company uses. */
export async function readModules(companyId: string) {
  const [catalogue, rows] = await Promise.all([getModules(), getCompanyEnabledModules(companyId)]);
  const ids = new Set(rows.map((row) => row.module_id));
  // Filtering the catalogue keeps its `display_order`, and drops ids that aren't among the active
  // modules.
  return { catalogue, enabled: catalogue.filter((module) => ids.has(module.id)) };
}
