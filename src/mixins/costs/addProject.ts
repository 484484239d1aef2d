import { reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { AddProject } from '@/common/endpoints/costs/projects'
import { Toast } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'

/** A new project centre. Why it was refused stands under its name until that changes. */
export function addProjectMixin() {
  const state = reactive({ projectName: '', error: '' })
  state.projectName = draft('projectName', () => state.projectName)() ?? ''
  const { submit } = submitMixin()
  watch(() => state.projectName, () => (state.error = ''), { flush: 'sync' })

  /** Whether it was added and the page is still there. */
  async function add(ProjectName: string) {
    if (!ProjectName) {
      Toast('请填写项目中心名称')
      return false
    }
    try {
      return await submit(async () => {
        const reply = await $request({ apiName: AddProject, params: { ProjectName, ProjectBelongTo: 0 } })
        if (!reply.Data?.IsSuccess) throw reply
      })
    }
    catch (refusal) {
      state.error = failureText(refusal, '添加失败，请稍后重试')
      return false
    }
  }

  return { ...toRefs(state), add }
}
