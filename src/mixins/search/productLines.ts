import { computed, reactive, toRefs, watch } from 'vue'
import { asLeft, draft } from '@/kit/draft'
import { onHide, onShow, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import { inform } from '@/common/feedback'
import { pickedSide } from '@/common/hotel/side'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { applicationName } from '@/mixins/applications/trips'
import { lateAnswers } from './lateAnswers'

const { hotel, flight, train, car } = productTypeConfig

export const productLines = [
  { type: hotel, key: 'hotel', name: '酒店' },
  { type: flight, key: 'flight', name: '机票' },
  { type: train, key: 'train', name: '火车票' },
  { type: car, key: 'car', name: '用车' },
]
export const carLine = 3
/** The first lines can be booked abroad too. */
export const linesAbroad = 2

interface Application {
  ProcessInstanceId: string
  BusinessTripReason?: string
  /** 0 covers all products. */
  ProductType?: number
}

/** The homes with a search form for each product: which one shows, and under which travel application it searches. */
export function homeProductLineMixin<Offered extends Application>(
  firstLine: number,
  /** Undefined until they have come. */
  extendOrderList: () => Offered[] | undefined = () => [],
  /** Why they did not load. */
  applicationsFailure: () => string | undefined = () => undefined,
) {
  const page = usePage()
  const state = reactive({
    ...toRefs(asLeft({
      currentLineIndex: firstLine,
      isInternational: false,
      /** A line that an application has filled keeps its side, at home or abroad. All others are on the one that shows. */
      ownSides: {} as Record<number, boolean>,
    }, 'line')),
    /** Counts the times that the form which shows has to read its search again. */
    reloads: 0,
  })
  type Chosen = Application & { isLoadedExtendInfo?: boolean }
  const chosen = reactive(new Map<number, Chosen>())
  let kept: [number, Chosen][] | undefined = draft('line.applications', () => kept ?? [...chosen])()
  const currentType = () => productLines[state.currentLineIndex]!.type
  const fitting = (type: number) => (extendOrderList() ?? []).filter(({ ProductType }) => !ProductType || ProductType === type)

  // A covered home must not write over the search of the pages above it.
  const reloadParam = () => void (page.isShown && state.reloads++)
  let wasHidden = false
  onHide(() => (wasHidden = true))
  pickedSide.onGiven(changeInternationalTab)
  onShow(() => wasHidden && reloadParam())

  function changeInternationalTab(isInternational: boolean) {
    if (isInternational && state.currentLineIndex >= linesAbroad) checkProductTypeHandle(0)
    state.isInternational = isInternational
    if (currentType() in state.ownSides) state.ownSides[currentType()] = isInternational
  }

  const isAbroad = (type: number) =>
    productLines.findIndex(line => line.type === type) < linesAbroad && (state.ownSides[type] ?? state.isInternational)

  function takeSide(type: number, isAbroad: boolean) {
    state.ownSides[type] = isAbroad
    if (type === currentType()) state.isInternational = isAbroad
  }

  function checkProductTypeHandle(position: number) {
    if (position === state.currentLineIndex || !ref162SpecialRemind(position)) return
    Object.assign(state, { currentLineIndex: position, isInternational: isAbroad(productLines[position]!.type) })
    setProductApplyData()
  }

  function ref162SpecialRemind(position: number) {
    const isRefused = position === carLine && inChannel('withoutCars')
    if (isRefused) void inform('您的企业尚未开通用车功能', '确定')
    return !isRefused
  }

  // ---- travel applications

  /** The member's applications have come. After a reload the lines have those that they had. */
  function initApplyToOrder() {
    chosen.clear()
    if (extendOrderList()?.length) {
      for (const [type, application] of kept ?? []) chosen.set(type, application)
      kept = undefined
      dropGone()
    }
    setProductApplyData()
  }

  /** Revoked since, or used up. */
  function dropGone() {
    for (const [type, { ProcessInstanceId }] of chosen) {
      if (ProcessInstanceId && extendOrderList()?.every(one => !isSameId(one.ProcessInstanceId, ProcessInstanceId))) {
        chosen.delete(type)
        delete state.ownSides[type]
        reloadParam()
      }
    }
  }
  watch(extendOrderList, dropGone)

  /** The only application that fits the line needs no tap. Another line may have more to choose from. */
  function setProductApplyData() {
    const [only, another] = fitting(currentType())
    const before = new Map(chosen)
    if (only && !another && !chosen.has(currentType())) chosen.set(currentType(), { ...only })
    void getAreaByTravelOrder(before)
  }

  function selectApplyToOrder(application: Application) {
    const before = new Map(chosen)
    for (const { type } of productLines) {
      if (type === currentType() || (!application.ProductType && !chosen.has(type))) chosen.set(type, { ...application })
    }
    void getAreaByTravelOrder(before)
  }

  const late = lateAnswers()

  /** False when the application's places did not load; nothing when another has taken over. */
  async function fillSearch(type: number, id: string): Promise<boolean | undefined> {
    const answer = late.begin(type)
    // The home's first screen does without it.
    const area = await import('./bookingSearch').catch(() => undefined)
    const filling = area ? await area.fillFromApplication(answer, type, id) : { refusal: null }
    if (!filling || !answer.isDue()) return
    if (filling.refusal !== undefined) {
      tellRefusal(filling.refusal)
      return false
    }
    setApplyShowData(type, filling.isAbroad ?? isAbroad(type))
    return true
  }

  /** When the application's places do not load, the line goes back to what it had `before`: its chip says what is searched. */
  async function getAreaByTravelOrder(before: typeof chosen) {
    const type = currentType()
    const application = chosen.get(type)
    if (!application?.ProcessInstanceId || application.isLoadedExtendInfo || type === car) return
    const isFilled = await fillSearch(type, application.ProcessInstanceId)
    if (isFilled !== false || chosen.get(type) !== application) return
    const earlier = before.get(type)
    if (earlier && earlier !== application) chosen.set(type, earlier)
    else chosen.delete(type)
  }

  /** What it has filled, at home or abroad, shows. */
  function setApplyShowData(type: number, isAbroad: boolean) {
    const application = chosen.get(type)
    if (application) application.isLoadedExtendInfo = true
    takeSide(type, isAbroad)
    reloadParam()
  }

  /** "None" is a choice too, and stays. */
  function deleteApplyInfo(type: number) {
    late.drop()
    chosen.set(type, { ProcessInstanceId: '' })
    delete state.ownSides[type]
    reloadParam()
  }

  return {
    ...toRefs(state),
    productTypes: computed(() => productLines.map(line => ({
      ...line,
      isAbroad: isAbroad(line.type),
      extendOrderNo: chosen.get(line.type)?.ProcessInstanceId ?? '',
      extendReason: applicationName(chosen.get(line.type)),
      applyCount: extendOrderList() && fitting(line.type).length,
      applyFailure: applicationsFailure(),
    }))),
    tempApplyList: computed(() => fitting(currentType())),
    changeInternationalTab,
    takeSide,
    checkProductTypeHandle,
    initApplyToOrder,
    selectApplyToOrder,
    deleteApplyInfo,
  }
}
