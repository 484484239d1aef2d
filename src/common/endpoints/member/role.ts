import { command, type Envelope, type NewReply, type NoParams, query } from '../../endpoint'

export interface RoleApplication {
  applicantName: string
  identificationCard: string
  phone: string
  /** The picture of the document that proves the role. */
  imageUrl: string
  /** 1 teacher, 2 student */
  roleType: number
}

export const saveMemberRoleApplicationRecordApi = command<
  RoleApplication,
  Envelope
>('norvant-m-api', 'member/saveMemberRoleApplicationRecord', 'post')
/** `status`: 2 under review, 3 needs none */
export const getUserAuthenticationInfoApi = query<
  NoParams,
  NewReply<{ isRoleVerification: boolean, status: number }>
>('norvant-m-api', 'member/getUserAuthenticationInfo', 'post')
