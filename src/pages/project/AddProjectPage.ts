import { reactive } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack } from '@/kit/page'
import { addProjectMixin } from '@/mixins/costs/addProject'

export function AddProjectPage() {
  const { add, projectName, error } = addProjectMixin()
  projectName.value = draft('name', () => projectName.value)() ?? ''

  async function addProject() {
    if (await add(projectName.value)) navigateBack()
  }

  return reactive({ projectName, error, addProject })
}
