/** No screen uses this file yet. */

import { commit } from '@/app/backend/commit/commit';
import { remove } from '@/app/backend/commit/writes';
import { ownRow, requireCompany } from '@/app/backend/ownCompany';
import { listRows, WORKER_NAME } from '../companyRows';
import type { CompanyRow } from '../records';
import { activeList, creator, type PlainRow, touched, updater } from './operations';

/**
 * Spread into the list options of both device user lists, so that they sort alike.
 */
const NEWEST_FIRST = { order: 'created_at', descending: true };

export const getDevices = activeList('wos_devices', 'device_name', '*, work_location:wos_work_locations(*)');
export const createDevice = creator('wos_devices');
export const updateDevice = updater('wos_devices', touched);

/**
 * Without lastSyncAt the stored sync time stays as it was, so a device that goes offline still
 * shows when it last synced.
 */
export async function updateDeviceStatus(id: string, status: string, lastSyncAt?: string) {
  await updateDevice(id, { status, last_sync_at: lastSyncAt });
}

/**
 * Keeps the row and its user mappings. The device disappears from getDevices, which lists active
 * rows only.
 */
export async function deleteDevice(id: string) {
  await updateDevice(id, { is_active: false });
}

/**
 * Being async, it hands anything that requireCompany throws to the caller as a rejected promise.
 */
export const getDeviceUsers = async (deviceId: string) =>
  listRows<PlainRow>('wos_device_users', requireCompany(), {
    columns: `*, worker:worker_id(${WORKER_NAME}, photo_url)`,
    equal: { device_id: deviceId },
    ...NEWEST_FIRST,
  });

export async function getAllDeviceUserMappings(companyId: string) {
  const mappings = await listRows<PlainRow & Record<'worker' | 'device', CompanyRow | null>>(
    'wos_device_users',
    companyId,
    {
      columns: `*, worker:worker_id(${WORKER_NAME}, photo_url, company_id), device:device_id(id, device_name, device_type, company_id)`,
      ...NEWEST_FIRST,
    },
  );
  // Keeps a mapping when either its worker or its device is the company's. One whose joins both
  // came back null is dropped. The company_id columns are selected above for this check.
  return mappings.filter(
    ({ worker, device }) => worker?.company_id === companyId || device?.company_id === companyId,
  );
}

export const createDeviceUser = creator('wos_device_users');
export const updateDeviceUser = updater('wos_device_users', touched);

/**
 * Removes the row for good, unlike deleteDevice; ownRow limits the removal to the signed-in
 * company.
 */
export async function deleteDeviceUser(id: string) {
  await commit({ on: ['wos_device_users', id], typed: 'delete' }, [remove('wos_device_users', ownRow(id))]);
}
