import { hasWebKit } from '../scripts/install.mjs'
import { agreeToNews, people, test as base } from './app'
import { startWebKit } from './webKit'

const test = base.extend<{ phone: Awaited<ReturnType<typeof startWebKit>> }>({
  async phone({ context, baseURL }, use) {
    test.skip(!hasWebKit(), 'Debian\'s packages could not be had.')
    test.slow()
    const phone = await startWebKit(baseURL!)
    try {
      await phone.open('/desk/members')
      const [world] = await context.cookies()
      await phone.setCookie(world!)
      await use(phone)
    }
    finally {
      phone.close()
    }
  },
})

test('in the engine of Safari a member signs in, books and pays a hotel, and copies a link', async ({ phone, service }) => {
  const { open, run, tap, fill, see } = phone
  await open('/')
  await run(`(${agreeToNews})()`)
  await fill('手机号', people.traveller.phone)
  await tap('获取验证码')
  await see(/\d+s/)
  await fill('验证码', await service.smsCode())
  await tap('登录')
  await tap('同意')

  await tap('酒店')
  await tap('因私出行')
  await tap('请选择入住城市')
  await tap('上海')
  await tap('查 询')
  await tap('云栖精选酒店')
  await tap('大床房')
  await tap('订')
  await tap('提交订单')
  await tap('支付宝')
  await tap('确认支付')
  await tap('确认付款')
  await see(/支付成功/)

  await open('/index.html#/pages/scgy/list')
  await tap('批量打印')
  await tap('2026年')
  await tap('复制打印链接')
  // It copies nothing once a tap has waited for the service.
  await see(/请点击复制/)
  await tap('复制')
  await see(/打印链接已复制成功/)
})
