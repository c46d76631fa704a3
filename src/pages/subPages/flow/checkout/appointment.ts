import { reactive } from 'vue'
import type { Numeric } from '@/common/records'
import { completeStay, type Stay } from '@/common/stay'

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
}

export const appointment = () => reactive(new Appointment()) as Appointment
