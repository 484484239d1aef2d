import { type NewReply, type NoParams, query, untyped } from '../../endpoint'

/** `generativeRule` 2: members report their subsidies themselves. */
export const getTravelSubsidyPatternConfigApi = query<
  NoParams,
  NewReply<{ generativeRule?: number }>
>('travelsubsidy', 'patternconfig/getTravelSubsidyPatternConfig', 'POST')

export const pageTravelSubsidyRecordApi = untyped('travelsubsidy', 'subsidyrecord/pageTravelSubsidyRecord', 'POST')
export const detailTravelSubsidyApi = untyped('travelsubsidy', 'subsidyrecord/detailTravelSubsidy', 'GET')
export const updateBatchTravelSubsidyDetailApi = untyped('travelsubsidy', 'traveldetail/updateBatchTravelSubsidyDetail', 'POST')
export const queryTravelSubsidyMonthRecordApi = untyped('travelsubsidy', 'newTravelSubsidy/queryTravelSubsidyMonthRecord', 'POST')
export const queryTravelSubsidyDayDetailsApi = untyped('travelsubsidy', 'newTravelSubsidy/queryTravelSubsidyDayDetails', 'POST')
export const getTravelSubsidyProjectConfigRelationApi = untyped(
  'travelsubsidy',
  'projectrelation/getTravelSubsidyProjectConfigRelation',
  'POST',
)
export const queryNoSelectDateListApi = untyped('travelsubsidy', 'newTravelSubsidy/queryNoSelectDateList', 'POST')
export const handleTravelSubsidyApi = untyped('travelsubsidy', 'newTravelSubsidy/handleTravelSubsidy', 'POST')
export const submitTravelSubsidyAuditApi = untyped('travelsubsidy', 'newTravelSubsidy/submitAudit', 'POST')
export const cancelTravelSubsidyAuditApi = untyped('travelsubsidy', 'newTravelSubsidy/cancelAudit', 'POST')
export const updateTravelSubsidyDayByApproverApi = untyped('travelsubsidy', 'newTravelSubsidy/updateDayByApprover', 'POST')
