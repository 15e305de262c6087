import { root } from '#framework/root'

export const mayReportForOthers = () => !!root.RootData?.Individual?.EmployeePermissionList?.includes('admin-reporting')

/** Staff have a mode of their own for it. */
export const opensReportForOthers = () => mayReportForOthers() || !!root.ShowKestrovaAdminTools
