/*
 * Starts the reads that depend on who is signed in, in two effects: one follows the company alone,
 * the other the company and role together. The role's effect keeps at most one attempt or timer
 * going, and its cleanup ends the chain when either id changes.
 */
import { useEffect } from 'react';
import { fetchBusinessModels } from '../company/businessModelState';
import { useAppDispatch, useAppSelector } from '../store';
import type { RoleKey } from './navigationReads';
import { markPermissionsLoaded, refreshNavigationData } from './navigationState';

const NEXT_TRY_AFTER = 3_000;
const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/**
 * Once the company is known: reads what it works with, and what the employee's role may see. The latter is read again until no answer is
 * lost: many screens wait for it.
 */
export function useRoleReads() {
  const dispatch = useAppDispatch();
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  const roleId = useAppSelector((state) => state.auth.user?.role_id);

  useEffect(() => {
    if (!companyId) return;
    console.log('📋 Fetching business models for company:', companyId);
    void dispatch(fetchBusinessModels(companyId));
  }, [companyId, dispatch]);

  useEffect(() => {
    // An undefined role id means that the user isn't known yet, so this waits. Any other value
    // that is no UUID ends the waiting with no permissions.
    if (!companyId || roleId === undefined) return;
    if (!UUID.test(roleId)) {
      console.warn(
        `⚠️ User has no valid UUID role_id (got: ${roleId}). Using default tabs. Assign a role in web Settings > Users.`,
      );
      dispatch(markPermissionsLoaded());
      return;
    }
    // Clearing the timer can't stop a read already under way; this flag keeps that read from
    // planning another one after the cleanup.
    let current = true;
    let nextTry: ReturnType<typeof setTimeout> | undefined;
    async function readRole(role: RoleKey) {
      console.log('🗂️ Fetching navigation config from database for role_id:', role.roleId);
      const isLost = await dispatch(refreshNavigationData(role)).unwrap();
      // The 3 seconds count from the end of an attempt, so attempts never overlap.
      if (isLost && current) nextTry = setTimeout(readRole, NEXT_TRY_AFTER, role);
    }
    void readRole({ companyId, roleId });
    return () => {
      current = false;
      clearTimeout(nextTry);
    };
  }, [companyId, roleId, dispatch]);
}
