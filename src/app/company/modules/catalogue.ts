/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { rowsOf } from './answers';

/** A functional module of the business system, such as "crm" or "sales". */
export interface ModuleRecord {
  id: string;
  name: string;
  category: string;
  icon: string | null;
  display_order: number;
  is_active: boolean;
  is_core: boolean;
  dependencies: string[] | null;
  ai_features: string[] | null;
  sidebar_config: { path?: string; icon?: string; parent?: string } | null;
}

const catalogue = () => supabase.from('modules').select('*').eq('is_active', true);

export const getModules = (): Promise<ModuleRecord[]> =>
  rowsOf<ModuleRecord>(catalogue().order('display_order'));

export const getModulesByCategory = (category: string): Promise<ModuleRecord[]> =>
  rowsOf<ModuleRecord>(catalogue().eq('category', category).order('display_order'));
