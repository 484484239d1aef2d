import { navigateTo } from '@/kit/page'

export const hasReviews = ({ ReviewScore }: { ReviewScore?: string }) => !['', '0', '0.0'].includes(ReviewScore ?? '')

export function showReviews(Hid: string | number, { ReviewScoreDesc }: { ReviewScoreDesc?: string }, rooms: { showPrice: number }[]) {
  const lowestPrice = (rooms.length && Math.min(...rooms.map(({ showPrice }) => showPrice))) || ''
  navigateTo('/pages/product2.0/hotel/remark/index', { Hid, lowestPrice, ReviewScoreDesc })
}
