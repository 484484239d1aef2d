import { computed, reactive, toRefs } from 'vue'
import { type CouponGift, GetHistoryCoupons, type GivenCoupon, GiveoutCoupon } from '@/common/endpoints/feedback/agents'
import { Post } from '../app'
import { tellRefusal, toastIt } from '../widgets'
import type { Visit } from './visit'

export const pageSize = 10

/** An emptied number field holds "". */
type Form = Record<keyof CouponGift, number | ''> & { reason: string }

const missing: Record<keyof Form, string> = {
  couponType: '请选择优惠券类型',
  productType: '请选择业务线',
  number: '请填写张数',
  amount: '请填写金额',
  expiredDays: '请填写有效期',
  reason: '请填写发放原因',
}

const within = (value: number | '', least: number, most: number, decimals: number) =>
  value === '' ? '' : Number(Math.min(most, Math.max(least, value)).toFixed(decimals))

/** Giving the customer coupons, and those that he has been given. */
export function couponsMixin({ memberInfo, agent, authorisation }: Visit) {
  const recipient = { memberId: memberInfo.MemberId, ...authorisation }
  const form = reactive<Form>({ couponType: 1, productType: 1, number: 1, amount: 20, expiredDays: 7, reason: '' })
  const state = reactive({
    drawer: '' as '' | 'give' | 'history',
    isBusy: false,
    /** Only these fields tell what they lack. */
    touched: new Set<keyof Form>(),
    history: [] as GivenCoupon[],
    total: 0,
    page: 1,
  })
  const errors = computed((): Partial<typeof missing> =>
    Object.fromEntries([...state.touched].filter(name => !String(form[name]).trim()).map(name => [name, missing[name]])))

  function check(name: keyof Form) {
    state.touched.add(name)
    form.amount = within(form.amount, 0, 100, 2)
    form.expiredDays = within(form.expiredDays, 1, 999, 0)
  }

  async function give() {
    for (const name of Object.keys(missing)) check(name as keyof Form)
    if (state.isBusy || Object.keys(errors.value).length) return
    state.isBusy = true
    const gift = form as CouponGift & Form
    const reply = await Post(GiveoutCoupon, { ...gift, createName: agent, ...memberInfo, createUserId: 0, ...recipient })
    state.isBusy = false
    if (!reply) return toastIt('网络异常，请先在发放历史中确认是否已发放')
    if (reply.code !== '0000') return tellRefusal(reply)
    toastIt('发放成功')
    state.drawer = ''
  }

  let newest = 0
  async function loadHistory(page = state.page) {
    const own = ++newest
    const reply = await Post(GetHistoryCoupons, { ...recipient, page, pageSize })
    if (own !== newest) return
    if (reply?.code !== '0000') return tellRefusal(reply)
    Object.assign(state, { page, history: reply.data?.list ?? [], total: reply.data?.total ?? 0 })
  }

  /** The newest come first: whoever doubts that he has given a coupon must not miss it. */
  function openHistory() {
    state.drawer = 'history'
    return loadHistory(1)
  }

  return reactive({ ...toRefs(state), form, errors, check, give, loadHistory, openHistory })
}
export type Coupons = ReturnType<typeof couponsMixin>
