/*
 * Ties the names of the workforce routes to their screens. Each screen is required inside a
 * function, so its module loads when that function is called and not when this table is imported.
 */
import { route } from '@/app/navigation/route';

/**
 * Payslip alone takes parameters, and they may be left out altogether, so its screen must cope
 * without a `periodId`.
 */
export const workforceRoutes = {
  Punch: route({ screen: () => require('./punch/PunchScreen').PunchScreen }),
  LeaveApply: route({ screen: () => require('./leave/apply/LeaveApplyScreen').LeaveApplyScreen }),
  /** `periodId` is the id of a payroll entry. */
  Payslip: route<{ periodId?: string } | undefined>({
    screen: () => require('./payslips/PayslipScreen').PayslipScreen,
  }),
  AttendanceHistory: route({
    screen: () => require('./history/AttendanceHistoryScreen').AttendanceHistoryScreen,
  }),
  MySchedule: route({ screen: () => require('./schedule/MyScheduleScreen').MyScheduleScreen }),
  LeaveList: route({ screen: () => require('./leave/list/LeaveListScreen').LeaveListScreen }),
  TeamDashboard: route({ screen: () => require('./dashboard/TeamDashboardScreen').TeamDashboardScreen }),
  ComplianceAlerts: route({
    screen: () => require('./compliance/ComplianceAlertsScreen').ComplianceAlertsScreen,
  }),
};
