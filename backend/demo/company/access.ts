/*
 * Writes the roles of each company with their navigation, screen and scan permissions. ROLES is
 * first spread into one entry for each pair of role and company, and all four tables are filled
 * from that list, so they share the same keys. The companies have to be seeded before.
 */
import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';
import type { CompanyName } from './companies';
import { ROLES, type RoleFacts } from './roles';

/**
 * The company is part of the key because the same role name can exist in both companies.
 */
export const roleId = (company: CompanyName, role: string) => demoId(`role:${company}:${role}`);

/** The roles of each company with all that they may see. */
export async function seedAccess(db: Database) {
  const held = Object.entries(ROLES).flatMap(([name, facts]) =>
    facts.companies.map((company) => ({
      name,
      facts,
      keys: { company_id: demoId(`company:${company}`), role_id: roleId(company, name) },
    })),
  );
  // Roles go in first, since the rows below refer to them by role_id.
  await db.insert(
    'roles',
    held.map(({ name, facts, keys }) => ({
      id: keys.role_id,
      company_id: keys.company_id,
      name,
      display_name: facts.label ?? null,
    })),
  );
  await db.insert(
    'mobile_navigation_configs',
    held.map(({ name, facts, keys }) => ({
      ...keys,
      enabled_tabs: ['home', 'operations', 'crm', 'sales'],
      dashboard_persona_id: name,
      dashboard_persona: { name, display_name: facts.dashboard },
    })),
  );
  await db.insert(
    'mobile_screen_permissions',
    held.flatMap(({ name, facts, keys }) => screenRows(name, facts).map((row) => ({ ...keys, ...row }))),
  );
  for (const { name, facts, keys } of held) {
    await db.insert('qr_scan_permissions', [{ ...keys, role_name: name, ...facts.scan }]);
  }
}

/**
 * A screen listed twice gives one row, and a screen not listed gives none. An entry in ownOnly
 * therefore matters only if screens has it too. Approval holds for all screens of a role or for
 * none.
 */
function screenRows(role: string, { screens, ownOnly = [], approves = false }: RoleFacts) {
  return [...new Set(screens)].map((screen) => ({
    screen_name: screen,
    can_view: true,
    can_create: true,
    can_edit: true,
    can_delete: role === 'admin',
    can_approve: approves,
    data_scope: ownOnly.includes(screen) ? 'own' : 'all',
  }));
}
