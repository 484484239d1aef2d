import { endpoint, type NewReply } from '../endpoint'

export const pageTravelSubsidyRecordApi = endpoint('travelsubsidy', 'subsidyrecord/pageTravelSubsidyRecord', 'POST')
export const detailTravelSubsidyApi = endpoint('travelsubsidy', 'subsidyrecord/detailTravelSubsidy', 'GET')
export const updateBatchTravelSubsidyDetailApi = endpoint('travelsubsidy', 'traveldetail/updateBatchTravelSubsidyDetail', 'POST')
export const queryTravelSubsidyMonthRecordApi = endpoint('travelsubsidy', 'newTravelSubsidy/queryTravelSubsidyMonthRecord', 'POST')
export const queryTravelSubsidyDayDetailsApi = endpoint('travelsubsidy', 'newTravelSubsidy/queryTravelSubsidyDayDetails', 'POST')
export const getTravelSubsidyProjectConfigRelationApi = endpoint('travelsubsidy', 'projectrelation/getTravelSubsidyProjectConfigRelation', 'POST')
export const queryNoSelectDateListApi = endpoint('travelsubsidy', 'newTravelSubsidy/queryNoSelectDateList', 'POST')
export const handleTravelSubsidyApi = endpoint('travelsubsidy', 'newTravelSubsidy/handleTravelSubsidy', 'POST')
/** `generativeRule` 2: members report their subsidies themselves. */
export const getTravelSubsidyPatternConfigApi = endpoint<object, NewReply<{ generativeRule?: number }>>('travelsubsidy', 'patternconfig/getTravelSubsidyPatternConfig', 'POST')
export const submitTravelSubsidyAuditApi = endpoint('travelsubsidy', 'newTravelSubsidy/submitAudit', 'POST')
export const cancelTravelSubsidyAuditApi = endpoint('travelsubsidy', 'newTravelSubsidy/cancelAudit', 'POST')
export const updateTravelSubsidyDayByApproverApi = endpoint('travelsubsidy', 'newTravelSubsidy/updateDayByApprover', 'POST')
