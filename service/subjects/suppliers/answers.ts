import { randomUUID } from 'node:crypto'
import {
  BindFeiZhu,
  GetSupplierMemberContrast,
  GetSupplierMemberContrastInfo,
  RegisterSupplierMember,
  UnBindFeiZhu,
  UnboundSupplierMember,
  UpdateFeiZhuBind,
} from '../../../src/common/endpoints/member/suppliers'
import { answer, ok, refuse } from '../../machinery/answer'
import { partnerPage, reachable } from '../../machinery/partnerPage'
import { route, svgReply } from '../../machinery/routes'
import { worldPart } from '../../machinery/world'
import { benefitsPicture, memberCardPicture } from '../../pictures/memberships'
import type { Member } from '../members/members'

interface KnownSupplier {
  SupplierType: number
  SupplierName: string
  colour: string
  /** Open to all enterprises; the others only to those that have signed. */
  isOpen?: boolean
  takesNoPart?: boolean
  /** Every member starts bound: until he unbinds, or for good. */
  bound?: 'atFirst' | 'always'
  Tips?: string
}

const huazhu = 10
const fliggy = 308
const suppliers: KnownSupplier[] = [
  { SupplierType: 2, SupplierName: '携程', colour: '#057bff' },
  { SupplierType: huazhu, SupplierName: '华住', colour: '#4e545e' },
  { SupplierType: 13, SupplierName: '美团', colour: '#fa8c16', isOpen: true },
  { SupplierType: fliggy, SupplierName: '飞猪', colour: '#a85800', isOpen: true },
  { SupplierType: 401, SupplierName: '栖云会', colour: '#00b894', isOpen: true, bound: 'atFirst' },
  { SupplierType: 402, SupplierName: '远岸', colour: '#bb8352', isOpen: true, bound: 'always' },
  { SupplierType: 403, SupplierName: '松间', colour: '#6891ec', Tips: '合作即将生效，敬请期待' },
  { SupplierType: 404, SupplierName: '长汀', colour: '#da7162', takesNoPart: true },
]

const supplierOf = (type: number) => suppliers.find(({ SupplierType }) => SupplierType === type)

const isBound = ({ customer }: Member, type: number) =>
  customer.IsSupplierMemberContrasts?.find(binding => binding.SupplierType === type)?.IsSupplierMemberContrast ?? !!supplierOf(type)?.bound

const isInForce = ({ enterprise }: Member, { SupplierType, isOpen }: KnownSupplier) =>
  isOpen ?? !!enterprise.index.CanSupplierMemberContrasts?.some(allowed => allowed.SupplierType === SupplierType)

export const hasBoundHuazhu = (member: Member) => isBound(member, huazhu)

const mayUnbind = (member: Member, type: number) => isBound(member, type) && supplierOf(type)?.bound !== 'always'

function setBound({ customer }: Member, SupplierType: number, IsSupplierMemberContrast: boolean) {
  const others = customer.IsSupplierMemberContrasts?.filter(binding => binding.SupplierType !== SupplierType) ?? []
  customer.IsSupplierMemberContrasts = [...others, { SupplierType, IsSupplierMemberContrast }]
}

answer(GetSupplierMemberContrastInfo, (_, { member }) => ok({
  CanSupplierMemberContrasts: member.enterprise.index.CanSupplierMemberContrasts,
  IsSupplierMemberContrasts: suppliers.map(({ SupplierType }) =>
    ({ SupplierType, IsSupplierMemberContrast: isBound(member, SupplierType) })),
}))

answer(GetSupplierMemberContrast, (_, { member }) => ok({
  List: suppliers.map((supplier) => {
    const { SupplierType, SupplierName, Tips = '', takesNoPart } = supplier
    return {
      SupplierType,
      SupplierName,
      Tips,
      Phone: SupplierType === huazhu ? member.person.phone : '',
      IsCooperation: !takesNoPart,
      IsInCooperation: isInForce(member, supplier),
      IsContrast: isBound(member, SupplierType),
      IsAllowedUnbind: mayUnbind(member, SupplierType),
    }
  }),
}))

/** A number that ends in 0000 belongs to somebody else's membership. */
answer(RegisterSupplierMember, ({ SupplierType, Phone, VerifyType, VerifyCode }, { world, member }) => {
  const supplier = supplierOf(SupplierType)
  if (!supplier || SupplierType === fliggy || !isInForce(member, supplier)) return refuse('该供应商暂不支持绑定')
  if (!world.sms.takeCode(Phone, VerifyType, VerifyCode)) return refuse('验证码错误或已失效')
  if (isBound(member, SupplierType)) return ok({ IsSuccess: false, Message: `您已绑定${supplier.SupplierName}会员` })
  if (Phone.endsWith('0000')) return ok({ IsSuccess: false, Message: `该手机号的${supplier.SupplierName}会员已被其他账号绑定` })
  setBound(member, SupplierType, true)
  return ok({ IsSuccess: true, Message: '绑定成功' })
})

answer(UnboundSupplierMember, ({ SupplierType }, { member }) => {
  if (SupplierType === fliggy || !mayUnbind(member, SupplierType)) return refuse('该会员不能解除绑定')
  setBound(member, SupplierType, false)
  return ok()
})

// ---- Fliggy's authorisation

const authorisationsOf = worldPart(() => new Map<string, { member: Member, callbackUrl: string, isGranted?: boolean }>())
const hasGranted = (all: ReturnType<typeof authorisationsOf>, asking: Member) =>
  [...all.values()].some(({ member, isGranted }) => member === asking && isGranted)

answer(BindFeiZhu, ({ callbackUrl }, { world, member }) => {
  if (hasGranted(authorisationsOf(world), member)) return ok({ code: '1001', message: '该用户已绑定淘宝账号' })
  const id = randomUUID()
  authorisationsOf(world).set(id, { member, callbackUrl })
  return ok({ code: '0000', url: `/partners/fliggy/${id}` })
})

route('GET', '/partners/fliggy/:id', ({ req, html }, world) => {
  if (!authorisationsOf(world).has(req.param('id'))) return
  return html(partnerPage('飞猪', ['商旅应用申请绑定您的飞猪会员'], { agree: '同意授权', refuse: '拒绝' }))
})

route('POST', '/partners/fliggy/:id', async ({ req, redirect }, world) => {
  const authorisation = authorisationsOf(world).get(req.param('id'))
  if (!authorisation) return
  authorisation.isGranted = 'agree' in await req.parseBody()
  return redirect(reachable(authorisation.callbackUrl), 303)
})

answer(UpdateFeiZhuBind, (_, { world, member }) => {
  if (!hasGranted(authorisationsOf(world), member)) return ok({ code: '1002', message: '尚未完成飞猪授权' })
  setBound(member, fliggy, true)
  return ok({ code: '0000' })
})

answer(UnBindFeiZhu, (_, { world, member }) => {
  if (!isBound(member, fliggy)) return refuse('您尚未绑定飞猪会员')
  const authorisations = authorisationsOf(world)
  for (const [id, authorisation] of authorisations) if (authorisation.member === member) authorisations.delete(id)
  setBound(member, fliggy, false)
  return ok()
})

route('GET', '/partners/terms/:name', ({ html }) => html(
  '<!doctype html><meta name="viewport" content="width=device-width"><title>Terms</title><p>The supplier\'s terms would stand here.',
))

route('GET', '/images/app/my/member/:file', ({ req }) => svgReply(memberCardPicture(req.param('file'))))

route('GET', '/images/app/my/:file', ({ req }) => {
  const [, kind, type] = /^(member)?(\d+)\.png$/.exec(req.param('file')) ?? []
  const supplier = supplierOf(Number(type))
  if (kind) return svgReply(supplier && benefitsPicture(supplier.colour))
  return svgReply(supplier && '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48">'
    + `<circle cx="24" cy="24" r="24" fill="${supplier.colour}"/>`
    + `<text x="24" y="33" fill="#fff" font-size="26" font-family="sans-serif" text-anchor="middle">${supplier.SupplierName[0]}</text>`
    + '</svg>')
})
