/** No screen uses this file yet. */

import { getCompanyBusinessModels } from './businessModels';
import { getModules } from './catalogue';
import { getCompanyModules, readModules } from './companyModules';

/** The places that the company's modules have in a side menu. */
export async function getSidebarConfig(companyId: string) {
  const { enabled } = await readModules(companyId);
  // A module without a path yields an empty array, which `flatMap` drops. The icon of the menu
  // entry goes before the module's own.
  return enabled.flatMap(({ id, name, icon, category, display_order, sidebar_config }) =>
    sidebar_config?.path
      ? [
          {
            id,
            name,
            path: sidebar_config.path,
            icon: sidebar_config.icon ?? icon,
            category,
            parent: sidebar_config.parent,
            order: display_order,
          },
        ]
      : [],
  );
}

export async function getAvailableAiFeatures(companyId: string): Promise<string[]> {
  const [{ enabled }, models] = await Promise.all([
    readModules(companyId),
    getCompanyBusinessModels(companyId),
  ]);
  // The modules' features come first, then those of the business models, and a repeated one keeps
  // its first place: quotes, then quotes and leads, then showroom give quotes, leads, showroom.
  return [...new Set([...enabled, ...models].flatMap((source) => source.ai_features ?? []))];
}

export async function getModuleActivationSummary(companyId: string) {
  const [catalogue, rows] = await Promise.all([getModules(), getCompanyModules(companyId)]);
  // These rows include modules that were switched off, so `enabled` has to be looked at here.
  const enabled = new Set(rows.filter((row) => row.enabled).map((row) => row.module_id));
  const byCategory: Record<string, { enabled: number; total: number }> = {};
  for (const { id, category } of catalogue) {
    // Set up at the first module of a category, enabled or not, so a category with nothing on
    // still shows with 0.
    byCategory[category] ??= { enabled: 0, total: 0 };
    byCategory[category].total += 1;
    if (enabled.has(id)) byCategory[category].enabled += 1;
  }
  // Counted through the catalogue and not by the size of the set: a row whose module isn't active
  // any more would otherwise push the count above the total.
  return {
    total_modules: catalogue.length,
    enabled_modules: catalogue.filter(({ id }) => enabled.has(id)).length,
    by_category: byCategory,
  };
}
