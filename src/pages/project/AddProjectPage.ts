import { reactive } from 'vue'
import { navigateBack } from '@/kit/page'
import { addProjectMixin } from '@/mixins/costs/addProject'

export function AddProjectPage() {
  const { add, projectName, error } = addProjectMixin()

  async function addProject() {
    if (await add(projectName.value)) navigateBack()
  }

  return reactive({ projectName, error, addProject })
}
