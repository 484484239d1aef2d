/** A trip or an event that the travel agency makes to measure. */
export interface Offer {
  title: string
  subTitle: string
  /** Its picture. */
  url: string
  abbr: string
  /** Its id in the analytics, not a booking product type. */
  productType: number
}

const offer = (productType: number, abbr: string, title: string, subTitle: string): Offer =>
  ({ title, subTitle, url: `./static/offers/${abbr}.svg`, abbr, productType })

export const personalTravel = {
  title: '个人旅游',
  offers: [
    offer(1, 'zby', '周边游', '路线任选'),
    offer(2, 'jty', '家庭游', '欢度时光'),
    offer(3, 'qz', '签证', '极速出签'),
    offer(4, 'cjy', '出境游', '甄选路线'),
  ],
}

export const enterpriseServices = {
  title: '企业定制',
  offers: [
    offer(5, 'tj', '团建', '点燃团魂'),
    offer(6, 'nh', '年会', '凝心聚力'),
    offer(7, 'dzly', '定制旅游', 'Fun 去撒欢'),
    offer(8, 'hyhz', '会议', '同心共赢'),
  ],
}
