interface Application {
  from: string
  to: string
  /** days from today */
  startsIn: number
  endsIn: number
  reason: string
  companions: string
}

/** Approved travel applications, by their order number. */
export const applications: Partial<Record<string, Application>> = {
  SQ20260001: { from: '上海', to: '北京', startsIn: 3, endsIn: 5, reason: '北京客户拜访', companions: '林晓' },
}
