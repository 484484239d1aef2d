import { computed, reactive, toRefs } from 'vue'
import { currentPage, navigateTo, pages, usePage } from '@/kit/page'
import { stamp } from '@/common/clock'
import {
  ComputeMileage,
  DelMilDetail,
  InsertMileageDetail,
  type MileagePoint,
  type MileageRecord,
  pointKinds,
  reminderCode,
  SelMileageById,
} from '@/common/endpoints/car/mileage'
import { Confirm, Toast } from '@/common/feedback'
import { askUnchanged } from '@/common/orderNews'
import { convertPosition, getCurrentLocation } from '@/common/travel/position'
import { $request, type Envelope } from '@/common/request'
import { agrees, isFinished, journeyOf } from '@/mixins/mileage/journey'
import { signedInMember } from './mileageSetup'

/** ms within which a second tap means the same stop */
const retryTime = 30_000

async function currentPlaceId() {
  // A car covers a kilometre in the minute for which a position is otherwise kept.
  const position = await getCurrentLocation({ maximumAge: 0 })
  if (position.type !== 'wgs84') return `${position.longitude},${position.latitude}`
  const { Longitude, Latitude } = await convertPosition(position)
  return `${Longitude},${Latitude}`
}

/** The trip that is being recorded: its points, its end and the panel that confirms it. */
export function mileageTrip() {
  const page = usePage()
  const state = reactive({
    record: undefined as MileageRecord | undefined,
    isConfirming: false,
    /** The step under way; there is one at a time. */
    busy: undefined as 'start' | 'via' | 'end' | 'compute' | undefined,
  })
  const journey = computed(() => journeyOf(state.record?.scgyMileageDetailList))

  async function step(name: typeof state.busy, work: () => Promise<unknown>) {
    if (state.busy) return
    state.busy = name
    try {
      await work()
    }
    catch (error) {
      const refusal = error as Envelope | undefined
      if (refusal?.code !== reminderCode) throw error
      void Confirm('温馨提醒', refusal.message ?? '', '知道了')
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

  /** The service may hold a point that the page lacks; it takes no second destination. */
  let isBehind = false
  /** The last point that was sent, and when that had its outcome. */
  let last: { kind: keyof typeof pointKinds, endedAt: number } | undefined
  async function reload(mileageId: number) {
    const { data } = await askUnchanged(() => $request({ apiName: SelMileageById, params: { mileageId } }))
    if (data) state.record = data
    isBehind = false
  }

  const addPoint = (kind: keyof typeof pointKinds) => step(kind, async () => {
    const mileageId = state.record!.id
    if (isBehind) {
      const isRetry = last?.kind === kind && stamp() - last.endedAt < retryTime
      const known = journey.value
      await reload(mileageId)
      const { viaDetail, endDetail } = journey.value
      // The last tap has recorded it after all. Later the car is elsewhere.
      if (kind === 'via' && isRetry && viaDetail.length > known.viaDetail.length) return
      // He has driven on from where he could not end.
      if (!isRetry && endDetail && !known.endDetail) await deletePoint(endDetail)
    }
    if (kind === 'via' || !journey.value.endDetail) {
      const placeId = await locate()
      if (!placeId) return
      const params = { mileageId, userId: signedInMember().userId, placeId, status: pointKinds[kind] }
      isBehind = true
      await $request({ apiName: InsertMileageDetail, params })
        .then(() => reload(mileageId))
        .finally(() => (last = { kind, endedAt: stamp() }))
    }
    else await reload(mileageId)
    if (kind === 'end') state.isConfirming = !!journey.value.endDetail
  })

  async function deletePoint({ id, placeStatus }: MileagePoint) {
    try {
      await $request({ apiName: DelMilDetail, params: { id } })
    }
    catch (refusal) {
      // Without a reply it may be gone too.
      if (state.record) await reload(state.record.id).catch(() => {})
      throw refusal
    }
    if (!state.record) return
    const isEnd = placeStatus === 'end'
    const isGone = (point: MileagePoint) => isEnd ? point.placeStatus === 'end' : point.id === id
    state.record.scgyMileageDetailList = state.record.scgyMileageDetailList?.filter(point => !isGone(point))
    if (isEnd) state.isConfirming = false
  }

  async function goOn() {
    const { endDetail } = journey.value
    if (!endDetail) state.isConfirming = false
    else if (await agrees('确定暂不结束行程？确定后将删除目的地')) await deletePoint(endDetail)
  }

  const compute = () => step('compute', async () => {
    const mileageId = state.record!.id
    await $request({ apiName: ComputeMileage, params: { userId: signedInMember().userId, mileageId } }).catch(async (refusal) => {
      // It may have been computed all the same, now or by the last tap.
      await reload(mileageId)
      if (!isFinished(state.record!)) throw refusal
    })
    Object.assign(state, { record: undefined, isConfirming: false })
    if (currentPage() === page) navigateTo('/pages/scgy/detail', { mileageId })
  })

  return { ...toRefs(state), journey, step, locate, addPoint, deletePoint, goOn, compute }
}
