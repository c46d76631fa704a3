import { reactive } from 'vue'
import type { Numeric } from '@/common/records'

/** Where the order is used; the booked days tell when. */
export class Appointment {
  storeId: Numeric = ''
  storeBus = ''
  remarkSub = ''
}

export const appointment = () => reactive(new Appointment()) as Appointment
