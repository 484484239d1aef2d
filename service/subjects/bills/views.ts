import type { BillRow } from '../../../src/common/endpoints/bills/bills'
import type {
  BillDetail,
  ClassicDetailParams,
  ClassicDetailReply,
  NewDetailParams,
  NewDetailReply,
} from '../../../src/common/endpoints/bills/details'
import type { Endpoint } from '../../../src/common/endpoint'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { waitsFor } from '../orders/approvals'
import { visibleBill } from './bills'
import { type Bill, type BillType, isUnfinished, kindOf, stands, statusOf } from './record'

export const noSuchBill = '单据不存在或无权查看'
const timeFormat = 'YYYY-MM-DD HH:mm'

export const rowOf = (bill: Bill): BillRow => ({
  BillSerialNo: bill.no,
  BillType: { Key: bill.type, Value: kindOf(bill.type).name },
  CreateUser: bill.owner.person.name,
  CreateTime: bill.createdAt.format(timeFormat),
  Remark: bill.remark,
  Stauts: statusOf(bill),
  DownloadUrl: stands(bill) ? `https://print.example/bills/${bill.no}` : undefined,
  ...kindOf(bill.type).row(bill),
})

export const buttonsOf = ({ approval }: Bill, member: Member) =>
  approval && waitsFor(member, approval) ? [{ Type: 606, Name: '驳回' }, { Type: 605, Name: '通过' }] : []

/** Under which name a call sends the time of the last change. */
type ChangeTime = 'UpdataDate' | 'UpdatDate' | 'UpdateTime'

const sharedFieldsOf = (bill: Bill, member: Member, changeTime: ChangeTime): BillDetail => ({
  Status: statusOf(bill),
  Remark: bill.remark,
  RejectReason: bill.reason,
  EnterpriseName: bill.owner.enterprise.index.EnterpriseName,
  Department: bill.department.DepartmentName,
  DepartmentId: bill.department.DepartmentId,
  CreateUser: bill.owner.person.name,
  CreateTime: bill.createdAt.format(timeFormat),
  [changeTime]: bill.updatedAt.format(timeFormat),
  OtherImages: bill.images,
  CanRevoke: bill.owner === member && isUnfinished(bill),
  CanReSubmit: bill.owner === member && !stands(bill),
})

type OwnFields<Type extends BillType, Detail> = (bill: Bill<Type>, world: World) => Omit<Detail, keyof BillDetail>

/** Answers a classic detail call for bills of these types: the shared fields and `fieldsOf`, the buttons beside them. */
export function answerClassicDetail<Type extends BillType, Detail extends BillDetail>(
  endpoint: Endpoint<ClassicDetailParams, ClassicDetailReply<Detail>>,
  types: Type[],
  fieldsOf: OwnFields<Type, NoInfer<Detail>>,
  changeTime: ChangeTime = 'UpdataDate',
) {
  answer<ClassicDetailParams, ClassicDetailReply<BillDetail>>(endpoint, ({ BillSerialNo }, { world, member }) => {
    const bill = visibleBill(world, member, BillSerialNo, ...types)
    if (!bill) return refuse(noSuchBill)
    const Result = { BillSerialNo, ...sharedFieldsOf(bill as Bill, member, changeTime), ...fieldsOf(bill, world) }
    return okFields({ Result, ButtonList: buttonsOf(bill as Bill, member) })
  })
}

/** The same for the new module, whose buttons stand inside the record, but for a travel application. */
export function answerNewDetail<Type extends BillType, Detail extends BillDetail>(
  endpoint: Endpoint<NewDetailParams, NewDetailReply<Detail>>,
  types: Type[],
  fieldsOf: OwnFields<Type, NoInfer<Detail>>,
  changeTime: ChangeTime = 'UpdataDate',
) {
  answer<NewDetailParams, NewDetailReply<BillDetail>>(endpoint, ({ SerialNo }, { world, member }) => {
    const bill = visibleBill(world, member, SerialNo, ...types)
    if (!bill) return refuse(noSuchBill)
    const Data = { SerialNo, ...sharedFieldsOf(bill as Bill, member, changeTime), ...fieldsOf(bill, world) }
    const ButtonList = buttonsOf(bill as Bill, member)
    return okFields(bill.type === 1 ? { Data, ButtonList } : { Data: { ...Data, ButtonList }, ButtonList: [] })
  })
}
