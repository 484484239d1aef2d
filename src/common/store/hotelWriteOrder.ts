import { defineStore } from 'pinia'
import { setter } from './setter'

const state = () => ({
  /** The member takes the offered better room. */
  isUpgradeRoomChecked: false,
  /** Which guests the service lets book; goes back to it with the guest list's request. */
  verificationCondition: null as object | null,
})
const set = setter<ReturnType<typeof state>>()

export const useHotelWriteOrderStore = defineStore('hotelWriteOrder', {
  state,
  actions: {
    setIsUpgradeRoomChecked: set('isUpgradeRoomChecked'),
    setVerificationCondition: set('verificationCondition'),
  },
})
