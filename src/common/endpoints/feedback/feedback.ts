import { untyped } from '../../endpoint'

export const saveFeedbackApi = untyped('norvant-m-api', 'dmm/feedback/save', 'POST')
export const pageFeedbackApi = untyped('norvant-m-api', 'dmm/feedback/page', 'POST')
export const getFeedbackDetailApi = untyped('norvant-m-api', 'dmm/feedback/detail', 'GET')
export const listFeedbackScheduleApi = untyped('norvant-m-api', 'dmm/feedback/schedule/list', 'GET')
export const saveFeedbackEvaluationApi = untyped('norvant-m-api', 'dmm/feedback/evaluation/save', 'POST')
