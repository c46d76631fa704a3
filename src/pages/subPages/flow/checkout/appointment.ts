import { reactive } from 'vue'
import { shopTime } from '@/common/dates'
import type { Numeric } from '@/common/records'
import { completeStay, isOver, notBefore, type Stay } from '@/common/stay'

/** When and where the order is used: an appointment, or the nights of a stay. */
export class Appointment {
  time = ''
  endTime = ''
  storeId: Numeric = ''
  storeBus = ''
  remarkSub = ''
  calendarData: Stay = {}

  /** A stay that was begun on the page below is an appointment too. */
  takeStay(stay: Stay, isAppointment: boolean) {
    if (isAppointment) {
      this.time = (stay.startDate ?? '').replaceAll('-', '/')
      this.endTime = (stay.endDate ?? '').replaceAll('-', '/')
    }
    this.calendarData = completeStay(stay)
  }

  /** Of a stay the nights that are left remain. True when something has ended. */
  dropPast() {
    const isShorter = isOver(this.calendarData.startDate)
    if (isShorter) this.takeStay(notBefore(shopTime(), this.calendarData), Boolean(this.time))
    const isPast = isOver(this.time)
    if (isPast) this.time = this.endTime = ''
    return isShorter || isPast
  }
}

export const appointment = () => reactive(new Appointment()) as Appointment
