import { reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { navigateTo, onBackPress, onLoad, onShow, type PageAddress, usePage } from '@/kit/page'
import { asTime, currentTime } from '@/common/calendar/date'
import { GetSystemTime } from '@/common/endpoints/app/config'
import { GetCreditCardPageInfos, type Guarantee, SubmitCreditCard } from '@/common/endpoints/payment/creditCards'
import { Toast } from '@/common/feedback'
import { $request, ask, GetResultState } from '@/common/request'
import { certificateNo } from '@/common/utils/text'
import { type CardChoice, cardInUse, cardModes, choiceOf, chosenCard } from '@/mixins/hotel/guarantee/cardChoice'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { afterSalesMixin } from '@/mixins/orders/afterSales'

export const certificates = ['身份证', '护照', '其他'].map((title, key) => ({ key, title }))
const identityCard = 0

function objectionTo({ BelongBank, CreditNumber, ValidDate, VeryfyCode, HolderName, IdType, IdNumber }: Guarantee) {
  if (!BelongBank) return '请选择银行'
  if (CreditNumber.length < 16) return '信用卡号长度不能小于16位'
  // The month that stands there at first comes with the service's time.
  if (!ValidDate) return '请选择卡有效期'
  if (/\D/.test(VeryfyCode)) return 'CVV2码必须是数字'
  if (VeryfyCode.length < 3) return 'CVV2码不能小于3位'
  if (!HolderName) return '持卡人姓名不能为空'
  if (!IdNumber) return '证件号码不能为空'
  if (IdType === identityCard && !/^\d{17}[\dX]$/i.test(IdNumber)) return '身份证号码为18位数字'
}

/** Gives a hotel order the credit card that guarantees it. */
export function CreditCardGuaranteePage() {
  const { fromOrder } = usePage().query
  const { serialNo = '', productType: ProductType = 1 } = guaranteedOrder.take() ?? {}
  const { submit, tellNoReply } = afterSalesMixin('担保信息已提交')
  const state = reactive({
    /** The saved card that shows; 0 while a new one is entered. */
    CreditID: 0,
    creditCardsDesc: '',
    selCreditCardName: '',
    selCreditCardNum: '',
    /** The expiry, "YYYY-MM". */
    currentDate: '',
    nowDate: '',
    endDate: '',
    CVV2Code: '',
    haveCardName: '',
    certificateType: identityCard,
    certificateNum: '',
    isOften: true,
    isShowCardType: false,
  })

  function apply({ bul, Name = '', Number = '', CreditID = 0 }: CardChoice) {
    state.selCreditCardName = Name
    state.CreditID = CreditID
    if (bul !== cardModes.newCard) state.selCreditCardNum = Number
  }

  let isChosen = false
  chosenCard.onGiven((card) => {
    isChosen = true
    apply(card)
  })

  onLoad(async () => {
    if (!serialNo) return
    const reply = await covering(() => ask(GetCreditCardPageInfos, {}))
    if (!GetResultState(reply)) return
    const { CreditCards: [first] = [], Desc = '' } = reply!.Data
    state.creditCardsDesc = Desc
    if (first && !isChosen) apply(choiceOf(first))
  })

  onShow(() => serialNo && getSystemTime())

  async function getSystemTime() {
    const reply = await ask(GetSystemTime, {})
    const now = GetResultState(reply) ? asTime(reply!.Now) : currentTime()
    state.nowDate = now.format('YYYY-M')
    state.endDate = now.add(60, 'year').format('YYYY-M')
    state.currentDate ||= now.format('YYYY-MM')
  }

  const toOrder = () => navigateTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo: serialNo })

  // Behind the page lies the form of an order that has been created.
  onBackPress(() => {
    if (fromOrder === '1' || !serialNo) return false
    toOrder()
    return true
  })

  function openList(address: PageAddress) {
    const { CreditID, selCreditCardName: Name } = state
    cardInUse.give({ CreditID, Name }, () => navigateTo(address))
  }

  async function submitGuarantee() {
    const params: Guarantee = {
      Id: state.CreditID,
      ProductType,
      OrderSerialNo: serialNo,
      CreditNumber: state.selCreditCardNum.normalize('NFKC').replace(/[\s-]/g, ''),
      BelongBank: state.selCreditCardName,
      ValidDate: state.currentDate,
      HolderName: state.haveCardName.trim(),
      IdType: state.certificateType,
      IdNumber: certificateNo(state.certificateNum),
      VeryfyCode: state.CVV2Code,
      IsOften: state.isOften,
    }
    const objection = objectionTo(params)
    if (objection) return Toast(objection)
    const sending = submit(() => $request({ apiName: SubmitCreditCard, params }))
    if (!await sending.catch(tellNoReply('没有收到结果，担保可能已提交，请查看订单'))) return
    state.CVV2Code = ''
    toOrder()
  }

  return reactive({
    ...toRefs(state),
    serialNo,
    toBanks: () => openList('/pages/hotel/allBank/allBank'),
    toCards: () => openList('/pages/hotel/hotelReplace/hotelReplace'),
    /** 1 the expiry, 2 the CVV2 */
    explain: (type: 1 | 2) => navigateTo('/pages/hotel/cardExplain/cardExplain', { type }),
    chooseCertificate: (certificateType: number) =>
      void Object.assign(state, { certificateType, certificateNum: '', isShowCardType: false }),
    submitGuarantee,
  })
}
