import { reactive, toRefs } from 'vue'
import { navigateBack } from '@/kit/page'
import { Toast } from '@/common/feedback'
import { chosenPersons } from '@/common/hotel/orderHandOver'
import { useTrip } from '@/common/trip'

export const mostAdults = 10
export const mostChildren = 3
export const ageChoices = Array.from({ length: 18 }, (_, age) => ({ age, title: age ? `${age}岁` : '1岁以下' }))

const notChosen = -1

/** The adults and children of each room, for the rooms of a hotel abroad. */
export function HotelPersonCountPage() {
  const { acount, ccount = 0, cages = [] } = useTrip().hotelPersons ?? {}
  const state = reactive({
    acount: acount || 1,
    /** The age of each child. */
    clist: Array.from({ length: ccount }, (_, index) => cages[index] ?? notChosen),
    /** The child whose age is being chosen. */
    checkIndex: 0,
    isShowCheckAge: false,
  })

  function submitCheck() {
    const unaged = state.clist.indexOf(notChosen)
    if (unaged >= 0) return Toast(`请选择儿童${unaged + 1}的年龄`)
    chosenPersons.give({ acount: state.acount, ccount: state.clist.length, cages: [...state.clist] })
    navigateBack()
  }

  return reactive({
    ...toRefs(state),
    changeAdults: (step: number) => void (state.acount = Math.min(Math.max(state.acount + step, 1), mostAdults)),
    addChild: () => void (state.clist.length < mostChildren && state.clist.push(notChosen)),
    removeChild: () => void state.clist.pop(),
    checkAgeEvent: (checkIndex: number) => void Object.assign(state, { checkIndex, isShowCheckAge: true }),
    checkAgeValue(age: number) {
      state.clist[state.checkIndex] = age
      state.isShowCheckAge = false
    },
    submitCheck,
  })
}
