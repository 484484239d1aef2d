import type { Settings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** What the older car pages hand to one another. */
    carTabViewType?: number | null
    /** The places and the time with which the car-hailing page begins. */
    carInfo?: object
    carLocationArr?: unknown[]
    CarAppointmentTime?: string
    CarAppointmentShowTime?: string
    CarIsChangeTravel?: boolean
    Car_InProgressOrder?: string
  }
}

/** Nothing of an earlier ride is left. */
export const freshRideSettings = (): Partial<Settings> => ({
  carTabViewType: null,
  carLocationArr: [],
  CarAppointmentTime: '',
  CarAppointmentShowTime: '',
  CarIsChangeTravel: false,
  Car_InProgressOrder: '',
})
