import { reactive, toRefs } from 'vue'
import { navigateBack, onLoad } from '@/kit/page'
import { registerBelongCustomerInfoApi } from '@/common/endpoints/enterprise/employees'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { certificateNo } from '@/common/utils/text'
import { creationMixin } from '@/mixins/common/creation'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'
import { pickerPage } from '@/mixins/pickers/picker'
import { isPhoneValid } from '@/mixins/signIn/smsCode'
import { editedEmployee } from './editedEmployee'

interface Enterprise {
  EnterpriseId?: number
  EnterpriseName?: string
}

/** Adds an employee to an enterprise, or edits one. */
export function VeldraAddEnterpriseEmployeePage() {
  const editInfo = editedEmployee.take()
  const { isVeldraSale } = useCommonStore()
  // Sales staff look after several enterprises, everybody else after his own.
  const enterprise: Enterprise = editInfo ?? (isVeldraSale ? {} : ownEnterprise())
  const state = reactive({
    name: editInfo?.MemberName ?? '',
    phone: editInfo?.Phone ?? '',
    cardNo: editInfo?.IdentityNo ?? '',
    enterpriseinfo: enterprise,
  })

  const entries = useEntries()
  entries.keep(state, 'name', 'phone', 'enterpriseinfo')
  onLoad(entries.resume)

  const openEnterprises = pickerPage<Enterprise>('/pages/index3.0/veldra/changeEnterprise', 'enterprise', chosen =>
    (state.enterpriseinfo = chosen))

  /** A masked number cannot be corrected, only be replaced. */
  function clearMasked(field: 'phone' | 'cardNo') {
    if (state[field].includes('*')) state[field] = ''
  }

  const { submit } = editInfo ? submitMixin() : creationMixin({ kind: 'employee', thing: '员工' })
  async function save() {
    const { name, phone, cardNo, enterpriseinfo: { EnterpriseId } } = state
    if (!EnterpriseId) return Toast('请选择所属公司')
    if (!name) return Toast('请输入姓名')
    const isMasked = phone.slice(3, 7) === '****'
    if (!isMasked && !isPhoneValid(phone)) return
    const person = { Name: name, Phone: phone, IdentityNo: certificateNo(cardNo) }
    const params = { EnterpriseId, ...person, ModifiedCustomerId: editInfo?.MemberId ?? '' }
    if (!await submit(() => $request({ apiName: registerBelongCustomerInfoApi, params }), '保存中...')) return
    Toast('保存成功')
    navigateBack()
  }

  return reactive({ ...toRefs(state), isEdit: !!editInfo, isVeldraSale, chooseEnterprise: () => openEnterprises(), clearMasked, save })
}

function ownEnterprise(): Enterprise {
  const { MemberInfo, CompanyName } = GetSettings()
  return { EnterpriseId: MemberInfo?.EnterpriseId || undefined, EnterpriseName: CompanyName }
}
