import { computed, reactive, toRefs } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import { GetInvoiceTitleInfo, SubmitInvoiceTitleInfo } from '@/common/endpoints/invoices/titles'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { certificateNo } from '@/common/utils/text'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { asChosen, type ChosenTitle } from '@/mixins/invoices/handOver'
import { takeAskedRow } from '@/mixins/pickers/picker'

const newTitle = { Title: '', No: '', RegisterAddress: '', CompanyTel: '', RegisterBank: '', BankNum: '' }

interface Field {
  name: keyof typeof newTitle
  label: string
  hint: string
  isNumber?: boolean
}

const vatFields: Field[] = [
  { name: 'RegisterAddress', label: '公司地址', hint: '公司地址' },
  { name: 'CompanyTel', label: '公司电话', hint: '公司电话', isNumber: true },
  { name: 'RegisterBank', label: '开户银行', hint: '开户银行' },
  { name: 'BankNum', label: '银行账号', hint: '银行账号', isNumber: true },
]

/** Adds or edits a title for the member's invoices. */
export function AddTitlePage() {
  const page = usePage()
  const { type, tid = '' } = page.query
  const { current: heldId, answer } = takeAskedRow<ChosenTitle, string>()
  const state = reactive({
    isCompany: false,
    /** Keeps its value while the title type is "person". */
    hasVat: false,
  })

  async function read() {
    if (type !== '1') return { ...newTitle }
    page.title = '编辑发票抬头'
    const { TitleInfo } = await $request({ apiName: GetInvoiceTitleInfo, params: { Tid: tid } })
    const { Type, Title, No = '', RegisterAddress = '', CompanyTel = '', RegisterBank = '', BankNum = '' } = TitleInfo
    state.isCompany = Type > 0
    state.hasVat = Type === 2
    return { Title, No, RegisterAddress, CompanyTel, RegisterBank, BankNum }
  }

  const title = reactive({ ...newTitle })
  let savedNumber = ''
  /** Changed before a reload. Unless he types it again, the stored one stays. */
  let lostNumber = ''
  const entries = useEntries()
  entries.keep(state, 'isCompany', 'hasVat')
  entries.keep(title, 'Title', 'No', 'RegisterAddress', 'CompanyTel', 'RegisterBank')
  // The number is never stored; one that was changed must not give way to the old one unnoticed.
  entries.keepAs('hasNewNumber', () => title.BankNum !== savedNumber, isNew => isNew && ([lostNumber, title.BankNum] = [savedNumber, '']))
  const opening = openingMixin(async () => {
    savedNumber = Object.assign(title, await read()).BankNum
    await entries.resume()
    return title
  })

  /** All of them are required. */
  const fields = computed<Field[]>(() => state.isCompany
    ? [
        { name: 'Title', label: '抬头', hint: '公司名称' },
        { name: 'No', label: '税号', hint: '纳税人识别号' },
        ...(state.hasVat ? vatFields : []),
      ]
    : [{ name: 'Title', label: '抬头', hint: '个人姓名' }])

  const { submit } = tid ? submitMixin() : creationMixin({ kind: 'paperTitle', thing: '发票抬头' })
  async function save() {
    const missing = fields.value.find(({ name }) => !title[name])
    if (missing) return Toast(`请输入${missing.label}`)
    const params = {
      ...title,
      No: certificateNo(title.No),
      BankNum: certificateNo(title.BankNum) || lostNumber,
      Tid: tid || undefined,
      Type: state.isCompany ? state.hasVat ? 2 : 1 : 0,
    }
    if (!await submit(() => $request({ apiName: SubmitInvoiceTitleInfo, params }), '保存中...')) return
    // The list may not come again, and the form below holds its text.
    if (tid && tid === heldId) answer(asChosen({ ...params, Tid: tid }))
    Toast('保存成功')
    navigateBack()
  }

  return reactive({ ...toRefs(state), ...opening, fields, save })
}
