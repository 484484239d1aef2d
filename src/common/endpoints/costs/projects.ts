import { command, query, type Reply } from '../../endpoint'

export interface Project {
  ProjectId: number
  ProjectName: string
}

export const GetProjectExtList = query<
  { KeyWord: string },
  Reply<{ ProjectList?: Project[] | null }>
>('common', 'api/Customer/GetProjectExtList')

export const AddProject = command<
  { ProjectName: string, ProjectBelongTo: number },
  Reply<{ IsSuccess?: boolean } | null>
>('common', 'api/Customer/ProjectInfo/AddProject')

/** What a group of a claim's costs is attributed to. */
export interface ProjectAttribution {
  Id: number
  Code: string
  Name: string
  ShowName: string
}

export const GetProjectAttributionList = query<
  { name: string },
  Reply<{ List?: ProjectAttribution[] } | null>
>('expensecontrol', 'Expense/GetProjectAttributionList')
