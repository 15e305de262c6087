import dayjs from 'dayjs'

/** A day relative to today, as in "2026-03-01". */
export const day = (fromToday: number) => dayjs().add(fromToday, 'day').format('YYYY-MM-DD')

/** A moment relative to now, as in "2026-03-01 17:30:00". */
export const moment = (amount: number, unit: dayjs.ManipulateType = 'day') => dayjs().add(amount, unit).format('YYYY-MM-DD HH:mm:ss')
