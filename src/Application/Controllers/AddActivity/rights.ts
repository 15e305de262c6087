import { may } from '#app/Utility/may'
import { root } from '#framework/root'
import type { Params } from '#framework/states'

export const mayReportForOthers = () => may('actedFor', 'admin-reporting')

/** Staff have a mode of their own for it. */
export const opensReportForOthers = ({ kestrovaadmin }: Params) => (kestrovaadmin ? !!root.ShowKestrovaAdminTools : mayReportForOthers())

/** The link in a mail doesn't tell the staff's mode. */
export const opensFileReview = (params: Params) => opensReportForOthers(params) || !!root.ShowKestrovaAdminTools
