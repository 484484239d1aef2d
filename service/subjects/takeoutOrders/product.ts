import type { Dayjs } from 'dayjs'
import { fixing } from '../orders/fixing'
import { confirmAfter } from '../orders/life'
import { fixedOrders } from '../orders/orders'
import { defineProduct } from '../orders/products'

export interface Meal {
  restaurant: string
  /** "招牌牛肉饭等2件商品" */
  content: string
  address: string
  arrives: Dayjs
}

declare module '../orders/record' {
  interface OrderDetails {
    takeout: Meal
  }
}

defineProduct('takeout', {
  type: 10,
  name: '外卖',
  letter: 'W',
  legs: ({ createdAt, details: { restaurant, content, arrives } }) =>
    [{ title: restaurant, name: content, priceName: '', starts: createdAt, ends: arrives }],
  statuses: () => ({ confirmed: { title: '配送中', intro: '商家已接单' }, done: { title: '已送达' }, failed: { title: '商家未接单' } }),
  moveOn: (order, world) => confirmAfter(world, order, 0),
})

fixedOrders('meals', (fix, world) => {
  const { now, ago, by } = fixing(world)
  fix('W20260001', {
    ...by('traveller', { reason: '加班用餐' }),
    product: 'takeout',
    state: 'confirmed',
    createdAt: ago(9),
    lines: [{ kind: 'fare', name: '餐费', price: 38.5, count: 1 }],
    details: { restaurant: '江南小厨（陆家嘴店）', content: '招牌牛肉饭等2件商品', address: '浦东新区世纪大道100号18层', arrives: now.add(45, 'minute') },
  })
})
