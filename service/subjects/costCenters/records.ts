import type { ProjectAttribution } from '../../../src/common/endpoints/costs/projects'

export const projectAttributions: ProjectAttribution[] = ['产品研发', '客户交付', '市场推广', '渠道建设', '综合管理'].map((Name, index) => {
  const Code = `XM${String(index + 1).padStart(3, '0')}`
  return { Id: 701 + index, Code, Name, ShowName: `${Code}-${Name}` }
})
