/*
 * Serves the partner's ordering page and takes its form. The GET route shows the dishes and
 * addresses while the meal is unfinished, and otherwise the closing page. The POST route either
 * gives the meal up or puts a basket on the saved meal and sends the browser on to the payment
 * page, with the meal's id as val.
 */
import { html } from 'hono/html'
import { route } from '../../machinery/routes'
import { cancelOrder } from '../orders/life'
import { addresses, dishes, isUnfinished, limits, restaurant, savedMealsOf } from './meals'

const framed = (content: unknown) => html`<!doctype html>
  <html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>点单</title>
  <style>
    body { margin: 0; padding: 20px 12px; background: #f5f5f5; color: #1f2329; font: 15px/1.5 sans-serif }
    h1 { margin: 0 4px; font-size: 20px } p { margin: 4px; color: #4e545e; font-size: 13px }
    div { margin: 12px 0; padding: 0 12px; border-radius: 10px; background: #fff } b { margin-left: auto; color: #fa2c2c }
    label { display: flex; align-items: center; gap: 8px; min-height: 52px } label + label { border-top: 1px solid #eceef2 }
    button { width: 100%; height: 46px; margin-top: 10px; border: 0; border-radius: 23px; background: #057bff; color: #fff; font: inherit }
    button[name] { background: #e8f2ff; color: #057bff }
  </style>
  <body>${content}</body></html>`

const ended = framed(html`<h1>本次点单已结束</h1><p>返回后可以重新点单</p>`)
/**
 * The value is the position in the list, which the POST route uses to look the entry up again; the
 * first entry is preselected.
 */
const choice = (name: string, index: number) => html`<input type="radio" name="${name}" value="${index}" ${index ? '' : 'checked'}>`

/** Stands in for the takeout partner's pages. */
route('GET', '/partners/meals/:id', (context, world) => {
  const meal = savedMealsOf(world).get(context.req.param('id'))
  // A meal without an order closes after 30 whole minutes: at 29 the form still opens, at 30 it
  // does not.
  if (!meal || !isUnfinished(world, meal)) return context.html(ended)
  return context.html(framed(html`
    <h1>${restaurant}</h1><p>本地试用，不会真的送餐 · ${meal.useType ? `单次限额￥${limits[meal.useType]}` : '因私点单'}</p>
    <form method="post">
      <div>${dishes.map(({ name, price }, index) => html`<label>${choice('dish', index)}${name}<b>￥${price}</b></label>`)}</div>
      <p>送至</p>
      <div>${addresses.map(({ name }, index) => html`<label>${choice('address', index)}${name}</label>`)}</div>
      <button>去结算</button><button name="giveUp" value="1">放弃本次点单</button>
    </form>`))
})

route('POST', '/partners/meals/:id', async (context, world) => {
  const id = context.req.param('id')
  const form = await context.req.parseBody()
  const meal = savedMealsOf(world).get(id)
  // A missing or unknown position gives undefined, and then the basket stays unchanged.
  const [dish, address] = [dishes[Number(form.dish)], addresses[Number(form.address)]]
  if (form.giveUp) {
    // An order that is no longer waiting for payment is left alone, though the saved meal still
    // goes.
    if (meal?.order && isUnfinished(world, meal)) cancelOrder(world, meal.order)
    savedMealsOf(world).delete(id)
    // Status 303 makes the browser load this path with GET, which now finds no meal and shows the
    // closing page.
    return context.redirect(context.req.path, 303)
  }
  if (meal && dish && address) meal.basket = { dish, address }
  // The editions' web sites are made up; here the app stands at the root.
  return context.redirect(`/hybrid/html/onlinepay.html?productType=10&val=${encodeURIComponent(id)}`, 303)
})
