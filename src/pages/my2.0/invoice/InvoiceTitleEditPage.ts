import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { emitEvent } from '@/kit/events'
import { navigateBack, usePage } from '@/kit/page'
import { saveMemberInvoiceApi, titleKinds } from '@/common/endpoints/invoices/titles'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { certificateNo, checkPhone, isValidEmail } from '@/common/utils/text'
import { creationMixin } from '@/mixins/common/creation'
import { submitMixin } from '@/mixins/common/pageRequests'
import { editedTitle } from '@/mixins/invoices/handOver'

declare module '@/kit/events' {
  interface PageEvents {
    handleInvoiceTitleSuccess: void
  }
}

const blank = { invoiceTitle: '', invoiceTax: '', companyAddress: '', companyPhone: '', companyBankName: '', email: '' }

interface Field {
  name: keyof typeof blank
  label: string
  hint: string
  whenEmpty: string
  format?: { test(text: string): boolean, whenWrong: string, inputmode: 'tel' | 'email' }
}

const nameField = (kind: string): Field => ({ name: 'invoiceTitle', label: '抬头', hint: `${kind}名称`, whenEmpty: '请输入发票抬头' })
const phoneFormat = { test: checkPhone, whenWrong: '请输入正确的电话', inputmode: 'tel' } as const
const emailFormat = { test: isValidEmail, whenWrong: '请输入正确的邮箱地址', inputmode: 'email' } as const
const emailField: Field = { name: 'email', label: '邮箱', hint: '邮箱地址', whenEmpty: '请输入邮箱', format: emailFormat }

/** In the order in which they are shown and checked. */
const personFields = [nameField('个人'), emailField]
const companyFields: Field[] = [
  nameField('公司'),
  { name: 'invoiceTax', label: '税号', hint: '纳税人识别号', whenEmpty: '请输入纳税人识别号' },
  { name: 'companyAddress', label: '地址', hint: '企业地址', whenEmpty: '请输入地址' },
  { name: 'companyPhone', label: '电话', hint: '企业电话', whenEmpty: '请输入电话', format: phoneFormat },
  { name: 'companyBankName', label: '开户行', hint: '企业开户银行', whenEmpty: '请输入开户银行' },
  emailField,
]

/** Adds or edits a title for electronic invoices. */
export function InvoiceTitleEditPage() {
  const edited = editedTitle.take()
  // As the service has written it: a number would lose the end of a long one.
  const id = edited?.id ?? (Number(usePage().query.id) || undefined)
  const state = reactive({ type: edited?.type === titleKinds.person ? titleKinds.person : titleKinds.company, texts: { ...blank } })
  for (const { name } of companyFields) state.texts[name] = edited?.[name] ?? ''
  Object.assign(state, draft('title', () => state)())

  const fields = computed(() => state.type === titleKinds.company ? companyFields : personFields)

  const { submit } = id ? submitMixin() : creationMixin({ kind: 'title', thing: '发票抬头' })
  async function save() {
    const { type, texts } = state
    for (const { name, whenEmpty, format } of fields.value) {
      if (!texts[name]) return Toast(whenEmpty)
      if (format && !format.test(texts[name])) return Toast(format.whenWrong)
    }
    const shown = pick(texts, fields.value.map(({ name }) => name)) as typeof texts
    if (shown.invoiceTax) shown.invoiceTax = certificateNo(shown.invoiceTax)
    const params = { ...shown, type, id, selectEnterpriseId: GetSettings().EnterpriseId }
    const isStillOpen = await submit(async () => {
      await $request({ apiName: saveMemberInvoiceApi, params })
      emitEvent('handleInvoiceTitleSuccess')
    })
    if (!isStillOpen) return
    Toast(id ? '编辑成功' : '添加成功')
    navigateBack()
  }

  return reactive({ ...toRefs(state), fields, save })
}
