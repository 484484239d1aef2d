import type { RateInfo } from '@/common/endpoints/hotel/rooms'

/** What the button of a rate says. */
export function bookButtonOf({ RemainingRoomCount: left = 0, MaxAmount, IsCanBookable = true, NoBookableText }: RateInfo) {
  const stock = MaxAmount && MaxAmount < left ? `限订${MaxAmount}间` : `剩${left}间`
  return {
    text: left > 0 ? '订' : '售罄',
    disabled: left <= 0 || !IsCanBookable,
    remainText: (!IsCanBookable && NoBookableText) || (left > 0 && left < 10 ? stock : ''),
  }
}

interface RateTag {
  text: string
  icon?: string
  isPlain?: boolean
}

/** In their order. The recommended layout has few of them. */
export function tagsOf(rate: RateInfo, isRecommend: boolean): RateTag[] {
  const { BonusPointsAmount, ExtraBonusPointsAmount, RecommendExtraBonusPointsAmount } = rate
  const points = (BonusPointsAmount ?? NaN) + (ExtraBonusPointsAmount ?? 0) + (RecommendExtraBonusPointsAmount ?? 0)
  const [gift] = rate.GiveCoupons ?? []
  const tag = (text?: string | false, look?: Omit<RateTag, 'text'>) => text ? [{ text, ...look }] : []
  const regular = (tags: RateTag[]) => isRecommend ? [] : tags
  return [
    ...regular(tag(rate.AdvanceTag && '早鸟价')),
    ...tag(rate.IsHighlightCancelDescTag && '免费取消', { icon: 'icon-[tabler--circle-check]' }),
    ...tag(rate.InstantConfirmationDec),
    ...regular(tag(rate.CancelPolicyTags)),
    ...tag(!!points && `奖励${points}分起`),
    ...regular(tag(gift && `赠${gift.CouponDesc}x${gift.Count}`)),
    ...tag(rate.IsInstantConfirmationDesc, { icon: 'icon-[tabler--clock]', isPlain: true }),
    ...regular([rate.TicketType, rate.PriceTag, ...rate.PolicyTags ?? []].flatMap(text => tag(text, { isPlain: true }))),
  ]
}
