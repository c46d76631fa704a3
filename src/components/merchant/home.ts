import type { Numeric } from '@/common/records'

/** Who works for several merchants goes on at this one: without it the back end chooses, and his next code goes astray. */
export const merchantHome = (bus_id: Numeric) => `pages/subPages/business/index?bus_id=${bus_id}` as const
