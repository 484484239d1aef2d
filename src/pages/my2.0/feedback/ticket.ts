import { type FeedbackProgressEntry, feedbackStage } from '@/common/endpoints/feedback/feedback'

export const stageTexts: Partial<Record<number, string>> = {
  [feedbackStage.filed]: '待处理',
  [feedbackStage.inHand]: '处理中',
  [feedbackStage.resolved]: '已解决',
  [feedbackStage.toRate]: '待评价',
}

export const satisfactions = [
  { code: 6, title: '非常满意', icon: 'icon-[tabler--mood-heart]' },
  { code: 3, title: '满意', icon: 'icon-[tabler--mood-smile]' },
  { code: 0, title: '一般', icon: 'icon-[tabler--mood-empty]' },
  { code: 9, title: '不满意', icon: 'icon-[tabler--mood-sad]' },
]

const followTexts: Partial<Record<number, string>> = {
  1: '反馈成功，即将为您处理',
  2: '已为您催处理，请耐心等待',
  3: '反馈已受理，请稍等',
  4: '正在为您处理中',
  5: '问题挂起',
  6: '取消挂起，正在为您处理中',
  7: '已申请其他部门协助处理',
  9: '反馈已解决，期待您的评价',
}
const rated = 15

export type ProgressStep = FeedbackProgressEntry & { followTypeText: string }

export function progressStep(entry: FeedbackProgressEntry): ProgressStep {
  const satisfaction = satisfactions.find(({ code }) => code === entry.evaluation)?.title ?? '未知'
  return { ...entry, followTypeText: entry.followType === rated ? `您已经评价：${satisfaction}` : followTexts[entry.followType] ?? '未知' }
}

const videoFormat = ['mp4', 'webm', 'ogg', 'flv', 'm3u8', 'mov', 'avi', 'rtmp', 'hls', 'rtsp']

export const mediaOf = (url: string) => ({ url, type: videoFormat.includes(url.split('.').at(-1)!) ? 'video' : 'image' })
