import { route } from '../../machinery/routes'

/** The insurer's own page, on which a claim is filed. */
route('GET', '/partners/insurer/claim', ({ req, html }) => {
  const policy = req.query('policy')?.replace(/\W/g, '')
  return html(`<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>申请理赔</title>
    <body style="font: 15px/1.6 sans-serif; padding: 8px"><h2>申请理赔</h2>
    <p>${policy ? `保单号：${policy}` : '没有找到保单'}</p><p>请备好行程单与身份证件，致电保险公司办理。</p>`)
})
