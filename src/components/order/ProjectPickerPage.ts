import { computed, reactive, ref } from 'vue'
import { onShow } from '@/kit/page'
import { GetProjectExtList, type Project } from '@/common/endpoints/costs/projects'
import { $request } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'

const projectType = 3

/** The project of an order whose subject asks for one. All of them come at once and are searched here. */
export function ProjectPickerPage() {
  const keyWord = ref('')
  const projects = pageListMixin<Project>('ProjectId', async () => {
    const { Data } = await $request({ apiName: GetProjectExtList, params: { KeyWord: '' } })
    return { rows: Data?.ProjectList ?? [], isLast: true }
  })
  onShow(projects.refresh)

  const { answer } = takeAskedRow()
  const { choose } = chooseMixin(({ ProjectId, ProjectName }: Project) =>
    answer({ selectId: ProjectId, selectName: ProjectName, selectType: projectType }))

  const showList = computed(() => projects.list.rows.filter(({ ProjectName }) => ProjectName.includes(keyWord.value)))
  return reactive({ ...projects, keyWord, showList, choose })
}
