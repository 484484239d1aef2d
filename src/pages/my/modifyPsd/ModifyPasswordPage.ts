import { reactive, toRefs } from 'vue'
import { currentPage, navigateTo, redirectTo, usePage } from '@/kit/page'
import { EditPassword } from '@/common/endpoints/signIn/password'
import { inform, Toast } from '@/common/feedback'
import { setCustomerNull } from '@/common/members/member'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'

const emptyFields = { passwordo: '', password: '', repeated: '' }

function objectionTo({ passwordo, password, repeated }: typeof emptyFields) {
  if (!passwordo) return '请输入旧密码'
  if (!password) return '请输入新密码'
  if (password.length < 6) return '请输入6-18位字母/数字/符号'
  if (!repeated) return '请输入确认密码'
  if (password !== repeated) return '新密码和确认密码不一致'
  if (password === passwordo) return '新密码和旧密码不能一致'
}

export function ModifyPasswordPage() {
  const page = usePage()
  const state = reactive({ ...emptyFields })
  const { submit } = submitMixin()

  async function save() {
    const objection = objectionTo(state)
    if (objection) return Toast(objection)
    await submit(changePassword)
  }

  /** Once the password has changed the session is over, wherever the user has gone and however he closes the dialog. */
  async function changePassword() {
    const { passwordo, password } = state
    await $request({ apiName: EditPassword, params: { passwordo, password } })
    Object.assign(state, emptyFields)
    await inform('密码修改成功,请重新登录', '确认')
    // Signed in again, he comes back to the page before this one.
    const openLogin = currentPage() === page ? redirectTo : navigateTo
    setCustomerNull()
    openLogin('/pages/loginAndRegister/login/login')
  }

  return reactive({ ...toRefs(state), save })
}
