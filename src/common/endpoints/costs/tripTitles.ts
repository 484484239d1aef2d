import { type NewReply, query } from '../../endpoint'

/** The invoice titles to which a trip may be charged. */
export const queryTripTitleApi = query<{ keyword: string }, NewReply<string[] | null>>('norvant-m-api', 'enterprise/trip/queryTitle', 'GET')
