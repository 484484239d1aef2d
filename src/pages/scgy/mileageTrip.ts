import { computed, reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { currentPage, navigateTo, pages, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import {
  ComputeMileage,
  DelMilDetail,
  HaveMileage,
  InsertMileageDetail,
  type MileagePoint,
  type MileageRecord,
  mileageStates,
  pointKinds,
  reminderCode,
} from '@/common/endpoints/car/mileage'
import { Confirm, Toast } from '@/common/feedback'
import { askUnchanged } from '@/common/orderNews'
import { failureText } from '@/common/refusals'
import { $request, type Envelope, messageOf } from '@/common/request'
import { convertPosition, getCurrentLocation } from '@/common/travel/position'
import { applicationName } from '@/mixins/applications/trips'
import { agrees, journeyOf } from '@/mixins/mileage/journey'
import { signedInMember } from './mileageSetup'

async function currentPlaceId() {
  // A car covers a kilometre in the minute for which a position is otherwise kept.
  const position = await getCurrentLocation({ maximumAge: 0 })
  if (position.type !== 'wgs84') return `${position.longitude},${position.latitude}`
  const { Longitude, Latitude } = await convertPosition(position)
  return `${Longitude},${Latitude}`
}

/** Its application may have no reason, and is told by its number then. */
export const applicationOf = ({ tripApplyId, tripApplyName }: Pick<MileageRecord, 'tripApplyId' | 'tripApplyName'>) =>
  applicationName({ BusinessTripReason: tripApplyName, BusinessNo: Number(tripApplyId || 0) === 0 ? '' : String(tripApplyId) })

/** The trip that is being recorded: its points, its end and the panel that confirms it. */
export function mileageTrip() {
  const page = usePage()
  const state = reactive({
    record: undefined as MileageRecord | undefined,
    isConfirming: false,
    canStart: false,
    failure: undefined as string | undefined,
    /** The step under way; there is one at a time. */
    busy: undefined as 'start' | 'via' | 'end' | 'compute' | undefined,
  })
  const journey = computed(() => journeyOf(state.record?.scgyMileageDetailList))

  async function load() {
    Object.assign(state, { canStart: false, failure: undefined })
    const { userId } = signedInMember()
    // A chosen application waits for it, also when the page shows again meanwhile.
    const ask = () => $request({ apiName: HaveMileage, params: { userId }, config: { notNeedAbort: true } })
    const { data } = await askUnchanged(ask).catch((error) => {
      if (error !== undefined) state.failure = failureText(error)
      throw error
    })
    Object.assign(state, { record: data ?? undefined, isConfirming: data?.status === mileageStates.ended, canStart: true })
  }

  /** What failed may have been carried out: nobody taps again before he sees the trip as it is. */
  async function attempt<Reply>(command: Promise<Reply>, isDone: (refusal: unknown) => boolean) {
    try {
      return await command
    }
    catch (refusal) {
      await load().catch((failure) => {
        Object.assign(state, { record: undefined, isConfirming: false })
        throw failure
      })
      if (!isDone(refusal)) throw refusal
    }
  }

  async function step(name: typeof state.busy, work: () => Promise<unknown>) {
    if (state.busy) return
    state.busy = name
    try {
      await work()
    }
    catch (error) {
      const refusal = error as Envelope | undefined
      if (refusal?.code !== reminderCode) throw error
      void Confirm('温馨提醒', messageOf(refusal), '知道了')
    }
    finally {
      state.busy = undefined
    }
  }

  /** Nothing without a position, and when the member has left while it was found. */
  async function locate() {
    const placeId = await currentPlaceId().catch(() => Toast('获取位置失败'))
    return (pages.includes(page) && placeId) || undefined
  }

  const points = () => state.record?.scgyMileageDetailList ?? []

  const addPoint = (kind: keyof typeof pointKinds) => step(kind, async () => {
    // The service takes no second destination.
    if (kind === 'end' && journey.value.endDetail) return load()
    const placeId = await locate()
    if (!placeId || !state.record) return
    const { length } = points()
    const params = { mileageId: state.record.id, userId: signedInMember().userId, placeId, status: pointKinds[kind] }
    await attempt($request({ apiName: InsertMileageDetail, params }).then(load), () => points().length > length)
  })

  async function deletePoint({ id, placeStatus }: MileagePoint) {
    const send = () => $request({ apiName: DelMilDetail, params: { id } })
    await covering(() => attempt(send(), () => !points().some(point => isSameId(point.id, id))))
    if (!state.record) return
    const isEnd = placeStatus === 'end'
    state.record.scgyMileageDetailList = points().filter(point => isEnd ? point.placeStatus !== 'end' : !isSameId(point.id, id))
    if (isEnd) state.isConfirming = false
  }

  async function goOn() {
    const { endDetail } = journey.value
    if (!endDetail) state.isConfirming = false
    else if (await agrees('确定暂不结束行程？确定后将删除目的地')) await deletePoint(endDetail)
  }

  const compute = () => step('compute', async () => {
    const mileageId = state.record!.id
    const params = { userId: signedInMember().userId, mileageId }
    // The allowance is that of the points that show.
    await covering(() => attempt($request({ apiName: ComputeMileage, params }), () => !state.record))
    Object.assign(state, { record: undefined, isConfirming: false })
    if (currentPage() === page) navigateTo('/pages/scgy/detail', { mileageId })
  })

  return { ...toRefs(state), journey, load, attempt, step, locate, addPoint, deletePoint, goOn, compute }
}
