import { computed, reactive, ref } from 'vue'
import { navigateBack, navigateTo, onLoad, usePage } from '@/kit/page'
import { asDay, currentTime } from '@/common/calendar/date'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import { idCard, passport } from '@/common/endpoints/travellers/identity'
import { GetPassengerInfoV2, MaintainPassengerV2, type PassengerInfo } from '@/common/endpoints/travellers/passengers'
import { inform, Toast } from '@/common/feedback'
import { getUnknownMember } from '@/common/members/customer'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { checkChineseName, withNameDots } from '@/common/utils/text'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { changeTraveller } from '@/mixins/travellers/corrections'
import { chosenNationality } from '@/mixins/travellers/handOver'
import { certificatesMixin } from './certificates'
import { objectionTo, type PassengerForm } from './passengerForm'

const china = { id: 1, name: '中国' }

/** Adds a frequent traveller, or edits one. */
export function PassengerEditPage() {
  const page = usePage()
  const { passengerId = '0', name = '', memberId = '', englishName = '', phone = '', tabType = '0' } = page.query
  const entries = useEntries()
  const { isInternationalHotel: IsInternational = false, MemberInfo } = GetSettings()
  const ProductType = Number(page.query.productType) || 0
  const isHotel = ProductType === productTypeConfig.hotel
  const isStored = passengerId !== '0'
  const isFullForm = !(inChannel('shortGuestForm') && isHotel && !IsInternational)
  if (isStored) page.title = '编辑常用旅客'

  const [EFirstName = '', ElastName = ''] = IsInternational ? englishName.split('/') : []
  const form = reactive<PassengerForm>({
    Name: name,
    ElastName,
    EFirstName,
    Sex: 1,
    Birthday: asDay(currentTime().add(-25, 'year')),
    // A hotel asks for neither of these two: they stay 0 unless a stored record or a choice sets them.
    AbbreviationId: isHotel ? 0 : china.id,
    IdentityType: isHotel ? 0 : !isStored && !name && EFirstName && ElastName ? passport : idCard,
    IdentityInfos: [],
    Phone: phone,
    Email: '',
  })
  const nationalityName = ref(china.name)
  const certificates = certificatesMixin(form, Number(passengerId))

  /** Of an employee, or as it was stored. */
  let knownName = memberId ? name.trim() : ''

  function takeStored(stored: PassengerInfo) {
    knownName = stored.CustomerName?.trim() ?? ''
    certificates.takeStored(stored.IdentityInfos ?? [])
    nationalityName.value = stored.AbbreviationName || china.name
    Object.assign(form, {
      Name: stored.CustomerName ?? '',
      ElastName: stored.ElastName ?? '',
      EFirstName: stored.EFirstName ?? '',
      Sex: stored.Sex ?? 0,
      Birthday: stored.Birthday ? asDay(stored.Birthday) : '',
      AbbreviationId: stored.AbbreviationId || china.id,
      IdentityType: stored.IdentityType || form.IdentityType,
      Phone: stored.Phone?.trim() ?? '',
      Email: stored.Email ?? '',
    })
  }

  // A form without the stored values would save over them.
  const opening = openingMixin(async () => {
    const reply = isStored ? await $request({ apiName: GetPassengerInfoV2, params: { PassengerId: passengerId } }) : undefined
    if (reply?.Data?.PassengerInfo) takeStored(reply.Data.PassengerInfo)
    return true
  })

  // Only managers may correct an employee's name.
  onLoad(getUnknownMember)

  entries.keep(form, 'Name', 'ElastName', 'EFirstName', 'Sex', 'Birthday', 'AbbreviationId', 'IdentityType', 'Phone', 'Email')
  entries.keep(reactive({ nationalityName }), 'nationalityName')
  entries.resumeWhen(() => opening.content.value)

  chosenNationality.onGiven(({ AbbreviationId, ChineseName }) => {
    form.AbbreviationId = AbbreviationId
    nationalityName.value = ChineseName
  })

  async function convertName() {
    if (!/^([\u4E00-\u9FA5/\s]+|[A-Za-z/\s]+)$/.test(form.Name)) return
    // The readings of all characters are a large script.
    const { surname, name } = (await import('./chineseName')).splitChineseName(form.Name)
    Object.assign(form, { ElastName: surname, EFirstName: name })
  }

  const changing = submitMixin()
  const creating = creationMixin(isStored ? { kind: 'certificate', thing: '证件' } : { kind: 'traveller', thing: '常用旅客' })
  async function save() {
    const Name = form.Name = withNameDots(form.Name.trim())
    if (!Name) return Toast('请输入中文姓名')
    if (Name.length < 2) return Toast('中文姓名最少是两个字')
    // An employee cannot change his own here, and many a name has a rare character.
    if (Name !== knownName && !checkChineseName(Name)) return void inform('编辑姓名的过程中，不允许添加符号和数字。')
    const objection = isFullForm && objectionTo(form, { isLongTerm: certificates.isLongTerm.value, loadedNo: certificates.loadedNo.value })
    if (objection) return Toast(objection)

    const Id = isStored ? passengerId : 0
    const params = { ...form, Id, IdentityInfos: certificates.certificatesToSave(), ProductType, CustomerId: memberId, IsInternational }
    const hasNew = !isStored || form.IdentityInfos.some(({ IdentityId }) => !IdentityId)
    const key = { PassengerId: Number(passengerId), CustomerId: memberId }
    const send = () => changeTraveller(key, () => $request({ apiName: MaintainPassengerV2, params }))
    if (!await (hasNew ? creating : changing).submit(send)) return
    navigateBack()
    Toast(isStored ? '修改成功' : '添加成功')
  }

  return reactive({
    ...opening,
    ...certificates,
    form,
    nationalityName,
    isFullForm,
    isNameFixed: computed(() => !shownSettings.value.IsManage && !!memberId),
    canDeleteCertificates: isSameId(memberId, MemberInfo?.MemberId) || tabType !== '0',
    phoneHint: isHotel || IsInternational ? '必填，用于接收酒店确认短信' : '必填，用于接收出票短信',
    /** Empty when it is not known, which the service writes as 1900. */
    birthday: computed(() => form.Birthday.startsWith('1900') ? '' : form.Birthday),
    chooseNationality: () => navigateTo('/components/sellectNationality'),
    convertName,
    save,
  })
}
