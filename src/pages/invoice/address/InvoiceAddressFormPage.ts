import { computed, reactive, toRefs } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import { GetMailInfo, SubmitMailInfo } from '@/common/endpoints/invoices/mail'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { checkPhone } from '@/common/utils/text'
import type { RollerEntry } from '@/componentsV3/common/nv-roller/linkedColumns'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'

/** Adds or edits an address to which paper invoices are sent. */
export function InvoiceAddressFormPage() {
  const { type, mid = '' } = usePage().query
  const isEdit = type === '1'
  const state = reactive({
    name: '',
    phone: '',
    address: '',
    /** Province, city and, where the city has any, district. */
    region: [] as RollerEntry[],
  })

  async function read() {
    const { MailInfo: mail } = await $request({ apiName: GetMailInfo, params: { Mid: mid } })
    Object.assign(state, { name: mail.ContactName, phone: mail.ContactPhone, address: mail.Address })
    state.region = [{ value: mail.ProvinceId, text: mail.ProvinceName }, { value: mail.CityId, text: mail.CityName }]
    if (mail.DisAreaId) state.region.push({ value: mail.DisAreaId, text: mail.DisAreaName ?? '' })
  }

  const entries = useEntries()
  entries.keep(state, 'name', 'phone', 'address', 'region')
  const opening = openingMixin(async () => {
    if (isEdit) await read()
    await entries.resume()
    return true
  })

  const { submit } = mid ? submitMixin() : creationMixin({ kind: 'address', thing: '配送地址' })
  async function save() {
    const { name, phone, address, region: [, city, district] } = state
    if (!name) return Toast('请输入收件人姓名')
    if (!phone) return Toast('请输入手机号')
    if (!checkPhone(phone)) return Toast('请输入正确的手机号')
    if (!city) return Toast('请选择省市区')
    if (!address) return Toast('请输入详细地址')
    const place = { CityId: city.value, DisAreaId: district?.value, Address: address }
    const params = { Mid: mid || undefined, ContactName: name, ContactPhone: phone, ...place }
    if (!await submit(() => $request({ apiName: SubmitMailInfo, params }), '保存中...')) return
    Toast('保存成功')
    navigateBack()
  }

  return reactive({ ...toRefs(state), ...opening, isEdit, areaStr: computed(() => state.region.map(({ text }) => text).join('/')), save })
}
