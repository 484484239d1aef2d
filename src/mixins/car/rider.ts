import { GetSettings } from '@/common/settings'

export type Rider = ReturnType<typeof rider>

/** The member, who is a ride's only traveller. */
export function rider() {
  const { MemberInfo } = GetSettings()
  return { CustomerId: MemberInfo?.MemberId ?? '', Id: 0, Name: MemberInfo?.MemberName ?? '' }
}
