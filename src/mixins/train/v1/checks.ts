import { inform } from '@/common/feedback'
import { checkPhone } from '@/common/utils/text'
import { namesAll, need } from '@/mixins/orderForm/applicationRules'
import { noCostCenter } from '@/mixins/orderForm/v1/rules'
import { passes } from '@/mixins/orderForm/passes'
import type { FirstForm } from './form'

/** By `BookType`: the reason that a grab of this kind cannot go without. */
const bookingReasons: Partial<Record<string, string>> = { 1: '请输入紧急原因', 2: '请输入代订原因' }

export const bookTypeOf = ({ info }: FirstForm) => info.BookTypes?.[0]?.Code ?? ''
export const bookingReasonOf = (form: FirstForm) => form.isGrab ? bookingReasons[bookTypeOf(form)] : undefined

const checkOverReasons = ({ kit, order, standard }: FirstForm) =>
  !kit.isTravelBussiness || standard.setPassengerOverReason(order.passengerList)

function checkGrabApplications({ kit, order }: FirstForm) {
  if (kit.NeedTravelForm !== need.required) return true
  if (!passes(kit.instanceList.length, '请选择出差申请单', '出差申请')) return false
  const isCovered = namesAll(kit.instanceList, order.passengerList, order.is12306Account)
  if (!isCovered) void inform('出差申请单和出行人不匹配，请重新选择。', '确定')
  return isCovered
}

function checkGrab(form: FirstForm) {
  const { kit } = form
  const missingReason = bookingReasonOf(form) ?? ''
  return checkGrabApplications(form)
    && kit.checkChangeReason()
    && passes(!missingReason || form.items.trim(), missingReason, '出差事由')
    && kit.checkDepartment()
    && kit.checkCertificates()
    && passes(!form.choosesCostCenter || kit.costCenter.selectId, noCostCenter, '成本中心')
    && checkOverReasons(form)
}

function checkTicket(form: FirstForm) {
  const { kit, order, seats } = form
  if (!kit.isTravelBussiness) return seats.checkSeatCount()
  return (!kit.showApplyInfo || kit.checkApplyForm(order.passengerList))
    && kit.checkChangeReason()
    && kit.checkDepartment()
    && kit.checkCertificates()
    && checkOverReasons(form)
    && seats.checkSeatCount()
    && kit.validateSubject()
    && kit.checkCostCenters()
    && kit.checkBeLongCanSubmit()
}

/** Tells the first thing that stands in the way of the order. */
export const checkForm = (form: FirstForm) => passes(form.order.passengerList.length, '请添加乘车人', '乘车人')
  && passes(checkPhone(form.order.contactPhone), '请输入正确的手机号', '手机号')
  && (form.isGrab ? checkGrab(form) : checkTicket(form))
