import { computed, reactive, toRefs } from 'vue'
import { navigateBack, onLoad, onReady, usePage } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import {
  Get12306PassengerInfo,
  Maintain12306Passenger,
  passed,
  type RailPassengerForm,
  type RailPassengerInfo,
  railSex,
} from '@/common/endpoints/train/account12306'
import { GetIdentityTypeList, idCard, type IdentityType } from '@/common/endpoints/travellers/identity'
import { inform, Toast } from '@/common/feedback'
import { isPlatformDistribution } from '@/common/members/login'
import { $request } from '@/common/request'
import { certificateNo, checkCard, checkPhone, withNameDots } from '@/common/utils/text'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { certNoToEdit, verifyPhones } from '@/mixins/train/rail/handOver'
import { readIdCard } from '@/mixins/travellers/idCard'

const dayOf = (date?: string) => dateHelper.formatDateTime(date, 'YYYY-MM-DD')

export function RailPassengerEditPage() {
  const page = usePage()
  const { type, name = '', notype, ptype, sex, cardType = '', productType } = page.query
  const no = certNoToEdit.take() ?? page.query.no
  // After a reload the number is gone, but the address still tells the rest of him.
  const isEdit = !!no || type === 'edit'
  const { submit } = submitMixin()
  const form = reactive<RailPassengerForm>({
    IsAdd: !isEdit,
    PassengeType: '1',
    PassengeTypeOld: '1',
    PassengerName: no ? '' : name,
    IdentityType: notype ?? '1',
    IdentityNo: '',
    Sex: Number(sex ?? railSex.female),
    Birthday: '',
    Phone: '',
    ExpiryDate: '',
  })
  const state = reactive({
    identityName: isEdit ? cardType : '身份证',
    identityTypeList: [] as IdentityType[],
    infoNotEdit: false,
    phoneNotEdit: false,
  })
  const isIdCard = computed(() => Number(form.IdentityType) === idCard)

  async function loadTypes() {
    const params = { productType: '6', ProductType: productType, AbbreviationId: 1, DepartAirportCode: '', ArriveAirportCode: '' }
    state.identityTypeList = (await $request({ apiName: GetIdentityTypeList, params })).IdentityTypeList ?? []
  }

  function takeStored(info: RailPassengerInfo) {
    const { PassengerName, CertType: IdentityType, CertNo: IdentityNo, SexCode: Sex, MobileNo, ExpiryDate, Birthday } = info
    Object.assign(form, { PassengerName, IdentityType, IdentityNo, Sex })
    Object.assign(form, { Phone: MobileNo ?? '', ExpiryDate: ExpiryDate ?? '', Birthday: dayOf(Birthday) })
    state.identityName = info.CertTypeName
    state.infoNotEdit = info.CheckStatus === passed
    state.phoneNotEdit = info.PhoneStatus === passed
  }

  /** A distribution platform's passenger may be unknown to the railway as yet. */
  function takeListed({ ExpiryDate = '', AbbreviationName = '中国', Birthday }: Partial<RailPassengerInfo> = {}) {
    Object.assign(form, { PassengerName: name, IdentityNo: no, ExpiryDate, AbbreviationName, Birthday: dayOf(Birthday) })
  }

  async function lookUp() {
    const params = { PassengerName: name, CertNo: no, CertType: notype, PassengeType: ptype, SexCode: sex }
    await $request({ apiName: Get12306PassengerInfo, params }).then(
      ({ PassengerInfo }) => PassengerInfo && takeStored(PassengerInfo),
      (refusal) => {
        if (!refusal || !isPlatformDistribution()) throw refusal
        takeListed(refusal.PassengerInfo ?? undefined)
      },
    )
  }

  // Not the number, which stays out of storage, and so nothing is looked up after a reload.
  const entries = useEntries()
  entries.keep(form, 'IsAdd', 'PassengerName', 'IdentityType', 'Sex', 'Birthday', 'ExpiryDate', 'AbbreviationName')
  entries.keep(state, 'identityName')
  entries.keepAs('phone', () => form.Phone.includes('*') ? '' : form.Phone, phone => (form.Phone = phone))

  // Without what is stored of him nothing could be changed soundly.
  const { failure, load } = openingMixin(async () => no && lookUp())
  onLoad(() => {
    void entries.resume()
    return loadTypes()
  })

  /** Whoever wants to choose asks again for types that have not come. */
  const needTypes = async () => !!state.identityTypeList.length || submit(loadTypes)

  // The layout has set its own title by then, and keeps it in its bar.
  onReady(() => isEdit && (page.title = '编辑常用旅客'))

  function chooseType({ Id, Name }: IdentityType) {
    Object.assign(form, { IdentityType: Id, IdentityNo: '' })
    state.identityName = Name
  }

  /** What is locked may be masked, and is not tested. */
  function firstObjection() {
    if (!form.PassengerName) return '请输入中文姓名'
    if (isIdCard.value && !state.infoNotEdit && !checkCard(form.IdentityNo)) return '请输入正确的身份证号码'
    if (!isIdCard.value && !form.IdentityNo) return '请输入证件号码'
    if (!isIdCard.value && !form.Birthday) return '请选择出生日期'
    if (state.phoneNotEdit) return
    if (!form.Phone) return '请输入手机号码'
    if (!checkPhone(form.Phone)) return '请输入正确的手机号码'
  }

  async function send() {
    const card = isIdCard.value ? readIdCard(form.IdentityNo) : undefined
    if (card) Object.assign(form, { Birthday: card.Birthday, Sex: card.Sex ? railSex.male : railSex.female })
    const saved = await $request({ apiName: Maintain12306Passenger, params: { ...form } })
    form.IsAdd = false
    return saved
  }

  async function save() {
    if (!state.infoNotEdit) {
      form.PassengerName = withNameDots(form.PassengerName.trim())
      form.IdentityNo = certificateNo(form.IdentityNo)
    }
    const objection = firstObjection()
    if (objection) return Toast(objection)
    let saving: ReturnType<typeof send>
    if (!await submit(() => (saving = send()))) return
    const { CheckStatus, PhoneStatus, PassengerName, CertNo, MobileNo: Phone } = await saving!
    if (CheckStatus !== passed) await inform('保存成功，请前往火车站完成乘客身份核验')
    else if (PhoneStatus === passed) Toast('保存成功')
    else return verifyPhones({ List: [{ PassengerName, CertNo, CertType: form.IdentityType, Phone }], TicketModel: 1 })
    navigateBack()
  }

  return reactive({ ...toRefs(state), form, failure, load, isIdCard, needTypes, chooseType, save })
}
