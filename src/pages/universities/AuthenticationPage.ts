import { computed, reactive, toRefs } from 'vue'
import { saveMemberRoleApplicationRecordApi } from '@/common/endpoints/member/role'
import { Toast } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { $request } from '@/common/request'
import { certificateNo } from '@/common/utils/text'
import { submitMixin } from '@/mixins/common/pageRequests'
import { keepFields } from '@/mixins/signIn/keptForm'
import { isPhoneValid } from '@/mixins/signIn/smsCode'
import { type Role, roles } from './roles'

/** Applies for the prices of students or teachers, with a picture as proof. */
export function AuthenticationPage() {
  const state = reactive({
    tabActiveKey: 'student',
    name: '',
    cardNo: '',
    phone: '',
    otherImages: [] as string[],
    agree: false,
    showResultDailog: false,
    resultVal: false,
    resultMsg: '',
  })
  keepFields(state, 'tabActiveKey', 'name', 'phone', 'otherImages', 'agree')
  const role = computed((): Role => roles.find(({ key }) => key === state.tabActiveKey)!)
  const { submit } = submitMixin()

  async function apply() {
    const { name, cardNo, phone, otherImages: [imageUrl], agree } = state
    if (!name) return Toast('请输入姓名')
    if (!cardNo) return Toast('请输入身份证号')
    if (!isPhoneValid(phone, '电话号码')) return
    if (!imageUrl) return Toast('请上传证件')
    if (!agree) return Toast('请阅读认证协议')
    const params = { applicantName: name, identificationCard: certificateNo(cardNo), phone, imageUrl, roleType: role.value.roleType }
    await submit(async () => {
      try {
        await $request({ apiName: saveMemberRoleApplicationRecordApi, params })
        Object.assign(state, { resultVal: true, resultMsg: '预计1个工作日完成审核' })
      }
      catch (error) {
        Object.assign(state, { resultVal: false, resultMsg: refusalText(error) })
      }
      state.showResultDailog = true
    }, '提交中...')
  }

  return reactive({ ...toRefs(state), role, apply })
}
