import { computed, reactive, toRefs, watch } from 'vue'
import { currentDay } from '@/common/calendar/date'
import { isSameId } from '@/common/endpoint'
import {
  DeleteCustomerIdentity,
  GetIdentityTypeList,
  idCard,
  type IdentityInfo,
  type IdentityType,
} from '@/common/endpoints/travellers/identity'
import { agrees } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { certificateNo } from '@/common/utils/text'
import { useEntries } from '@/mixins/common/entries'
import { deletion, submitMixin } from '@/mixins/common/pageRequests'
import { changeTraveller } from '@/mixins/travellers/corrections'
import { readIdCard } from '@/mixins/travellers/idCard'
import type { PassengerForm } from './passengerForm'

export const isIdCard = ({ IdentityType }: IdentityInfo) => Number(IdentityType) === idCard

/** The certificates of the traveller in the editor, at most one of each type. A stored one is deleted at once, without "save". */
export function certificatesMixin(form: PassengerForm, passengerId: number) {
  const state = reactive({
    /** Those of his nationality. */
    types: [] as IdentityType[],
    haveTypesFailed: false,
    /** Of his ID card. */
    isLongTerm: false,
    loadedNo: undefined as string | undefined,
  })
  /** Ids of stored certificates whose number has not had the focus yet. */
  let untouched = new Set<number>()

  /** A newer request gives up the older one. */
  async function loadTypes() {
    state.haveTypesFailed = false
    try {
      const { IdentityTypeList } = await $request({ apiName: GetIdentityTypeList, params: { AbbreviationId: form.AbbreviationId } })
      state.types = IdentityTypeList ?? []
    }
    catch (refusal) {
      if (refusal === undefined) return
      Object.assign(state, { types: [], haveTypesFailed: true })
      tellRefusal(refusal)
    }
  }
  watch(() => form.AbbreviationId, loadTypes, { immediate: true })

  const addableTypes = computed(() =>
    state.types.filter(({ Id }) => !form.IdentityInfos.some(({ IdentityType }) => Number(IdentityType) === Number(Id))))

  function takeStored(certificates: IdentityInfo[]) {
    const card = certificates.find(isIdCard)
    form.IdentityInfos = certificates
    untouched = new Set(certificates.map(({ IdentityId }) => IdentityId))
    state.loadedNo = card?.IdentityNo
    state.isLongTerm = Number(card?.IsLongTermEffective) === 1
  }

  // Numbers stay out of storage: a stored one comes from the service again, a typed one is asked for anew.
  const entries = useEntries()
  const withoutNumbers = () => form.IdentityInfos.map(one => ({ ...one, IdentityNo: '', isUntouched: untouched.has(one.IdentityId) }))
  entries.keep(state, 'isLongTerm')
  entries.keepAs('certificates', withoutNumbers, (kept) => {
    form.IdentityInfos = kept.map(({ isUntouched, ...one }) => {
      const stored = isUntouched ? form.IdentityInfos.find(({ IdentityId }) => isSameId(IdentityId, one.IdentityId)) : undefined
      if (!stored) untouched.delete(one.IdentityId)
      return { ...one, IdentityNo: stored?.IdentityNo ?? '' }
    })
  })

  function addCertificate({ Id, Name }: IdentityType) {
    if (!addableTypes.value.some(type => isSameId(type.Id, Id))) return
    form.IdentityInfos.push({ IdentityId: 0, IdentityType: Id, IdentityName: Name, IdentityNo: '', ValidityDay: '', ValidityDayStr: '' })
  }

  const { submit } = submitMixin()
  async function deleteCertificate(certificate: IdentityInfo) {
    const { IdentityId, IdentityType } = certificate
    const confirm = await agrees('您是否确认删除该证件?')
    function forget() {
      form.IdentityInfos = form.IdentityInfos.filter(other => other.IdentityType !== IdentityType)
      if (isIdCard(certificate)) state.isLongTerm = false
    }
    if (!confirm) return
    if (!IdentityId) return forget()
    const send = () => $request({ apiName: DeleteCustomerIdentity, params: { IdentityId } })
    await submit(() => deletion(changeTraveller({ PassengerId: passengerId }, send), forget)).finally(loadTypes)
  }

  /** A stored number may be masked, so it is typed anew. */
  function focusNumber(certificate: IdentityInfo) {
    if (untouched.delete(certificate.IdentityId)) certificate.IdentityNo = ''
  }

  function leaveNumber(certificate: IdentityInfo) {
    certificate.IdentityNo = certificateNo(certificate.IdentityNo)
    if (isIdCard(certificate)) Object.assign(form, readIdCard(certificate.IdentityNo))
  }

  const expiringOn = (day: string) => ({ ValidityDay: day, ValidityDayStr: day })
  const setExpiry = (certificate: IdentityInfo, day: string) => void Object.assign(certificate, expiringOn(day))

  /** The service wants a date for a long-term card too. */
  const certificatesToSave = () => form.IdentityInfos.map(certificate => isIdCard(certificate)
    ? { ...certificate, IsLongTermEffective: Number(state.isLongTerm), ...(state.isLongTerm && expiringOn(currentDay())) }
    : certificate)

  return {
    ...toRefs(state),
    addableTypes,
    loadTypes,
    takeStored,
    addCertificate,
    deleteCertificate,
    focusNumber,
    leaveNumber,
    setExpiry,
    certificatesToSave,
  }
}
