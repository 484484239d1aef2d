import { expect, test } from 'vitest'
import { reactive } from 'vue'
import type { CheckedTraveller } from '@/common/endpoints/orderForm/types'
import { heldApplications } from './held'
import type { TravelApplyBill } from './trips'

const [ann, ben, cat] = ['Ann', 'Ben', 'Cat'].map(Name => ({ Name, CustomerId: Name, NeedTravelForm: 2 })) as
  [CheckedTraveller, CheckedTraveller, CheckedTraveller]
const application = (ProcessInstanceId: string, ...people: CheckedTraveller[]) =>
  ({ ProcessInstanceId, TravelPassengers: people, TravelList: [] }) as unknown as TravelApplyBill
const a = application('A', ann, ben)
const b = application('B', cat)

function open(isPerTraveller = false) {
  const trip = reactive({ travellers: [] as CheckedTraveller[], hasRow: undefined as boolean | undefined, isFixed: false })
  const form = heldApplications({
    travellers: () => trip.travellers,
    hasRow: () => trip.hasRow,
    isPerTraveller: () => isPerTraveller,
    isFixed: () => trip.isFixed,
  })
  return { trip, form }
}

test('an order names the applications of those who travel now, and whoever comes back brings his own', () => {
  const { trip, form } = open()
  form.hold([a, b])
  expect(form.ids.value).toEqual(['A', 'B'])
  const namesake = { Name: 'Ann', CustomerId: 'another' }
  for (const [travellers, ids] of [[[ann], ['A']], [[cat], ['B']], [[namesake], []], [[ben, cat], ['A', 'B']]] as const) {
    trip.travellers = [...travellers]
    expect(form.ids.value).toEqual(ids)
  }
  trip.hasRow = false
  expect(form.ids.value).toEqual([])
  trip.hasRow = true
  trip.travellers = [cat]
  form.hold([])
  trip.travellers = [ann, cat]
  expect(form.ids.value).toEqual(['A'])
  Object.assign(trip, { isFixed: true, travellers: [cat] })
  expect(form.ids.value).toEqual(['A'])
})

test('on a rail account, which spells names its own way, a part of one will do', () => {
  const travellers = [{ Name: '欧阳娜娜', CustomerId: '1', NeedTravelForm: 2 }]
  const form = heldApplications({ travellers: () => travellers, hasRow: () => true, isRailAccount: () => true })
  form.hold([application('A', { Name: '欧阳娜' })])
  expect(form.ids.value).toEqual(['A'])
})

test('whoever comes back brings none that a later choice has replaced for him', () => {
  const { trip, form } = open()
  trip.travellers = [ann]
  form.hold([a])
  trip.travellers = [cat]
  form.hold([application('C', ann, cat)])
  trip.travellers = [ann, cat]
  expect(form.ids.value).toEqual(['C'])
  trip.travellers = [ann, ben, cat]
  expect(form.ids.value).toEqual(['A', 'C'])
  trip.travellers = [ann, cat]
  form.hold([])
  expect(form.ids.value).toEqual([])
})

test('with one for each traveller, nobody travels on another\'s', () => {
  const { trip, form } = open(true)
  form.hold([a], { CustomerId: 'Ann' })
  trip.travellers = [ben]
  expect([form.ids.value, form.rows.value.map(({ BTF }) => BTF)]).toEqual([[], [undefined]])
  trip.travellers = [ann, ben]
  form.hold([a], ben)
  expect([form.ids.value, form.shown.value.map(one => one.TravelCustomerId)]).toEqual([['A'], ['Ann', 'Ben']])
  form.hold([], ben)
  expect(form.rows.value.map(({ BTF }) => BTF?.ProcessInstanceId)).toEqual(['A', undefined])
})
