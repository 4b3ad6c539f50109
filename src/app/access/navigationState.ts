/*
 * Holds in one Redux slice what a company's role may see in the app: its navigation config, tabs,
 * screen permissions and QR scan permissions. `refreshNavigationData` reads the config first,
 * because the widget read needs the persona id from it, then reads the other three side by side.
 * Each pending action records its request id in `reads`, and an answer changes the state only
 * while its id is still recorded there. Rows are tied to one company and role, so they survive a
 * repeated read for that pair and are dropped when it changes.
 */
import { createAsyncThunk, createSlice } from '@reduxjs/toolkit';
import { isPassing, messageOf } from '../backend/failures';
import {
  type RoleKey,
  readNavigationConfig,
  readQRScanPermissions,
  readScreenPermissions,
} from './navigationReads';
import {
  type NavigationConfigRecord,
  type QrScanPermissions,
  type TabDefinition,
  UNIVERSAL_TABS,
} from './navigationRecords';
import type { ScreenPermission } from './permissions';

/**
 * The loading flags tell that a read is under way, while the loaded and fetched flags tell that
 * one has come to an end. A screen that looks at `screenPermissions` alone can't tell a role
 * without rows from one whose rows are still on their way; `permissionsLoaded` makes that
 * difference.
 */
interface NavigationConfigState {
  config: NavigationConfigRecord | null;
  tabs: TabDefinition[];
  widgets: unknown[];
  dashboardPersonaId: string | null;
  dashboardPersonaName: string | null;
  isTemplateDashboard: boolean;
  screenPermissions: ScreenPermission[];
  permissionsLoaded: boolean;
  permissionsError: string | null;
  qrScanPermissions: QrScanPermissions | null;
  qrPermissionsLoaded: boolean;
  configLoading: boolean;
  /**
   * True once a config read has settled, also after a failure, so it doesn't promise that `config`
   * is filled.
   */
  configFetched: boolean;
  widgetsLoading: boolean;
  permissionsLoading: boolean;
  qrPermissionsLoading: boolean;
  loading: boolean;
  error: string | null;
  /** The company and role for which the rows above were read. */
  role: string | null;
  /** The latest request of each kind. Answers to earlier ones are ignored. */
  reads: Partial<Record<'config' | 'widgets' | 'permissions' | 'scan', string>>;
}

const initialState: NavigationConfigState = {
  config: null,
  tabs: [],
  widgets: [],
  dashboardPersonaId: null,
  dashboardPersonaName: null,
  isTemplateDashboard: false,
  screenPermissions: [],
  permissionsLoaded: false,
  permissionsError: null,
  qrScanPermissions: null,
  qrPermissionsLoaded: false,
  configLoading: false,
  configFetched: false,
  widgetsLoading: false,
  permissionsLoading: false,
  qrPermissionsLoading: false,
  loading: false,
  error: null,
  role: null,
  reads: {},
};

const fetchNavigationConfig = createAsyncThunk('navigationConfig/fetch', (role: RoleKey) =>
  readNavigationConfig(role),
);
export const fetchScreenPermissions = createAsyncThunk(
  'navigationConfig/fetchScreenPermissions',
  (role: RoleKey) => readScreenPermissions(role),
);
export const fetchQRScanPermissions = createAsyncThunk(
  'navigationConfig/fetchQRScanPermissions',
  (role: RoleKey) => readQRScanPermissions(role),
);
/**
 * Sends no request. `isTemplate` depends only on the persona id: an id such as "p1" gives true,
 * null gives false.
 */
const fetchDashboardWidgets = createAsyncThunk(
  'navigationConfig/fetchWidgets',
  async ({ dashboardPersonaId }: RoleKey & { dashboardPersonaId: string | null }) => ({
    widgets: [] as unknown[],
    isTemplate: !!dashboardPersonaId,
  }),
);

/**
 * Reads everything that the role configures, and ends when all of it has settled, whatever came of it. Answers whether it is worth reading
 * again: a part of it was lost on the way, or a later call has overtaken this one.
 */
export const refreshNavigationData = createAsyncThunk(
  'navigationConfig/refreshAll',
  async (role: RoleKey, { dispatch, getState }) => {
    // A dispatched thunk resolves with its fulfilled or rejected action and doesn't throw, so a
    // failed config read doesn't stop the reads below.
    const answer = await dispatch(fetchNavigationConfig(role));
    // The cast relies on the store keeping this slice under the key `navigationConfig`.
    const { navigationConfig } = getState() as { navigationConfig: NavigationConfigState };
    // The recorded id also differs after `clearNavigationConfig` or `markPermissionsLoaded`, since
    // both empty `reads`. Stopping here keeps an overtaken call from starting three more reads for
    // a role that may no longer apply.
    if (!isLatest(navigationConfig, 'config', answer.meta)) return true;
    const config = fetchNavigationConfig.fulfilled.match(answer) ? answer.payload : null;
    const answers = await Promise.all([
      dispatch(fetchDashboardWidgets({ ...role, dashboardPersonaId: config?.dashboard_persona_id || null })),
      dispatch(fetchScreenPermissions(role)),
      dispatch(fetchQRScanPermissions(role)),
    ]);
    // Only rejected actions carry `error`. A failure that `isPassing` doesn't accept counts as
    // settled: if the config read fails in passing the answer is true, but if the only failure is
    // a lasting one it is false and the caller has no reason to try again.
    return [answer, ...answers].some((each) => 'error' in each && isPassing(each.error));
  },
);

type Read = keyof NavigationConfigState['reads'];
type Meta = { requestId: string };

/**
 * Suppose request A starts, then B: `reads.config` holds B's id, so A's late answer is ignored
 * whether it succeeded or failed. With `reads` emptied the comparison is against undefined, and no
 * answer in flight matches.
 */
const isLatest = (state: NavigationConfigState, read: Read, meta: Meta) =>
  state.reads[read] === meta.requestId;

/**
 * The scan permissions have a flag of their own and don't count here, so `loading` can be false
 * while they are still being read. Call this after changing one of the three flags, or `loading`
 * keeps its old value.
 */
const updateLoading = (state: NavigationConfigState) => {
  state.loading = state.configLoading || state.widgetsLoading || state.permissionsLoading;
};

/** Drops the rows that were read for another role. */
function belongTo(state: NavigationConfigState, { companyId, roleId }: RoleKey) {
  // Both ids make up the key, because the same role id under another company must not inherit
  // rows. The early return below lets a repeated read keep the known permissions in place, so
  // screens don't lose access while it runs.
  const role = `${companyId} ${roleId}`;
  if (state.role === role) return;
  state.role = role;
  state.screenPermissions = [];
  state.permissionsLoaded = false;
  state.qrScanPermissions = null;
  state.qrPermissionsLoaded = false;
}

function noteIgnoredTabs(enabled: string[] | null) {
  // Sorts a copy, since `sort` works in place and would reorder the payload that the state keeps.
  // Sorted names make the comparison blind to order: "b,a" and "a,b" count as the same tabs. A
  // null or empty list logs nothing.
  const sorted = (names: string[]) => [...names].sort().join(',');
  const universal = sorted(UNIVERSAL_TABS.map((tab) => tab.name));
  if (enabled?.length && sorted(enabled) !== universal)
    console.log('🗂️ [NAV CONFIG] The role lists other tabs; every role has the same four:', enabled);
}

const navigationConfig = createSlice({
  name: 'navigationConfig',
  initialState,
  reducers: {
    // Returning a value replaces the whole state, including `reads`, so answers still on their way
    // are ignored afterwards.
    clearNavigationConfig: () => initialState,
    /** For an employee without a usable role: no screen is allowed, and there is nothing to load. */
    markPermissionsLoaded: (state) => {
      // Without a role key, the next read for any role starts by dropping the rows, and the
      // emptied `reads` keeps earlier requests from filling them again. As their answers no longer
      // switch off the loading flags, that has to happen here.
      state.role = null;
      state.reads = {};
      state.screenPermissions = [];
      state.permissionsLoaded = true;
      state.permissionsError = null;
      state.qrScanPermissions = null;
      state.qrPermissionsLoading = false;
      state.permissionsLoading = false;
      state.configLoading = false;
      state.widgetsLoading = false;
      state.loading = false;
      state.configFetched = true;
      if (state.tabs.length === 0) state.tabs = UNIVERSAL_TABS;
    },
  },
  extraReducers: (builder) => {
    builder
      .addCase(fetchNavigationConfig.pending, (state, { meta }) => {
        // Recorded before anything else, so from this moment an earlier config request can no
        // longer write.
        state.reads.config = meta.requestId;
        belongTo(state, meta.arg);
        state.configLoading = true;
        state.loading = true;
        state.error = null;
      })
      .addCase(fetchNavigationConfig.fulfilled, (state, { meta, payload }) => {
        // This check comes before the flags are touched: an overtaken answer must not end the
        // loading state of the newer request.
        if (!isLatest(state, 'config', meta)) return;
        state.configLoading = false;
        state.configFetched = true;
        updateLoading(state);
        state.config = payload;
        // The tabs don't depend on the payload; a role that lists others gets these all the same,
        // and the difference is only logged.
        state.tabs = UNIVERSAL_TABS;
        if (!payload) return;
        noteIgnoredTabs(payload.enabled_tabs);
        state.dashboardPersonaId = payload.dashboard_persona_id || null;
        state.dashboardPersonaName =
          payload.dashboard_persona?.display_name || payload.dashboard_persona?.name || null;
      })
      .addCase(fetchNavigationConfig.rejected, (state, { meta, error }) => {
        if (!isLatest(state, 'config', meta)) return;
        state.configLoading = false;
        // A failure counts as fetched too, and the tabs are set below, so whoever waits for the
        // config isn't held up by a lost answer.
        state.configFetched = true;
        updateLoading(state);
        state.error = error.message || 'Failed to fetch navigation config';
        state.tabs = UNIVERSAL_TABS;
      })
      .addCase(fetchDashboardWidgets.pending, (state, { meta }) => {
        state.reads.widgets = meta.requestId;
        state.widgetsLoading = true;
        state.loading = true;
      })
      .addCase(fetchDashboardWidgets.fulfilled, (state, { meta, payload }) => {
        if (!isLatest(state, 'widgets', meta)) return;
        state.widgetsLoading = false;
        updateLoading(state);
        state.widgets = payload.widgets;
        state.isTemplateDashboard = payload.isTemplate;
      })
      .addCase(fetchScreenPermissions.pending, (state, { meta }) => {
        state.reads.permissions = meta.requestId;
        // The permission thunks are exported and can run without a config read before them, so
        // each one checks for a change of role itself.
        belongTo(state, meta.arg);
        state.permissionsLoading = true;
        state.loading = true;
      })
      .addCase(fetchScreenPermissions.fulfilled, (state, { meta, payload }) => {
        if (!isLatest(state, 'permissions', meta)) return;
        state.permissionsLoading = false;
        updateLoading(state);
        state.screenPermissions = payload;
        state.permissionsLoaded = true;
        state.permissionsError = null;
      })
      .addCase(fetchScreenPermissions.rejected, (state, { meta, error }) => {
        if (!isLatest(state, 'permissions', meta)) return;
        state.permissionsLoading = false;
        updateLoading(state);
        // A lost answer is no refusal: what the role may open stays as it is known, or unknown.
        state.permissionsLoaded ||= !isPassing(error);
        // After a lasting failure the role counts as loaded with the rows it has. For a new role
        // that is an empty list, and `canViewScreen` then refuses each screen. After a passing
        // one, false stays false and true stays true.
        state.permissionsError = messageOf(error, 'Could not load your access. Check your connection.');
        state.error = error.message || 'Failed to fetch screen permissions';
      })
      .addCase(fetchQRScanPermissions.pending, (state, { meta }) => {
        state.reads.scan = meta.requestId;
        belongTo(state, meta.arg);
        state.qrPermissionsLoading = true;
      })
      .addCase(fetchQRScanPermissions.fulfilled, (state, { meta, payload }) => {
        if (!isLatest(state, 'scan', meta)) return;
        state.qrPermissionsLoading = false;
        state.qrScanPermissions = payload;
        state.qrPermissionsLoaded = true;
      })
      .addCase(fetchQRScanPermissions.rejected, (state, { meta, error }) => {
        if (!isLatest(state, 'scan', meta)) return;
        state.qrPermissionsLoading = false;
        // A passing failure keeps the permissions already known for this role; any other failure
        // withdraws them. `qrPermissionsLoaded` turns true in both cases, so unlike
        // `permissionsLoaded` it tells that a read has ended, not that its answer is known.
        if (!isPassing(error)) state.qrScanPermissions = null;
        state.qrPermissionsLoaded = true;
      });
  },
});

export const navigationConfigReducer = navigationConfig.reducer;
export const { clearNavigationConfig, markPermissionsLoaded } = navigationConfig.actions;
