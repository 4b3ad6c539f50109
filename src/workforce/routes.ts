import { route } from '@/app/navigation/route';

export const workforceRoutes = {
  Punch: route(),
  LeaveApply: route(),
  Payslip: route<{ periodId?: string } | undefined>(),
  AttendanceHistory: route(),
  MySchedule: route(),
  LeaveList: route(),
  TeamDashboard: route(),
  ComplianceAlerts: route(),
};
