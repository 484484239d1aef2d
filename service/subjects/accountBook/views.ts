import { costButtonKeys, type CostDetail, type CostRow, costSourceTypes, costStates } from '../../../src/common/endpoints/bills/costs'
import type { World } from '../../machinery/world'
import { ownBill } from '../bills/bills'
import { type Bill, kindOf } from '../bills/record'
import { type Cost, findingsOf, recordsWithIds } from './store'

const stateNames = { open: '未使用', claiming: '报销中', claimed: '已报销', removed: '已移除', deleted: '已删除' }

function applicationFields(world: World, { owner, applicationNo }: Cost): Partial<CostRow> {
  const bill = applicationNo && ownBill(world, owner, applicationNo, 1, 2)
  if (!bill) return { ApplySerialNo: applicationNo ?? 0 }
  const { CostCenter, CostCenterId, CostCenterType } = bill.details.costCenter ?? {}
  return {
    ApplySerialNo: bill.no,
    ApplyBillType: bill.type,
    NotWriteOffAmount: kindOf(bill.type).row(bill as Bill).NotWriteOffAmount,
    ApplyCostCenter: { Name: CostCenter, Id: CostCenterId, Type: CostCenterType },
    CostCenter,
    CostCenterId,
    CostCenterType,
  }
}

function ownFields(cost: Cost): CostRow {
  const { category, invoices } = cost
  return {
    CostId: cost.id,
    SourceType: cost.source,
    PayAmount: cost.amount,
    PayDate: cost.payDate,
    NeedPerfect: !category,
    CostType: category?.Id ?? 0,
    CostSource: { Key: cost.invoiceSource },
    Status: { Key: costStates[cost.state], Value: stateNames[cost.state] },
    Remark: cost.remark,
    InvoiceDesc: cost.source ? category?.Name : invoices[0]?.InvoiceTypeDesc || '其他票据',
    InvoiceDetailName: invoices[0]?.DetailName ?? (cost.source === costSourceTypes.mileage ? `私车公用${cost.recordIds.length}次` : ''),
    InvoiceCount: cost.invoiceCount,
    IsVerified: Number(invoices.length > 0 && invoices.every(({ IsVerified }) => IsVerified)),
    InvoiceComplianceErrorList: findingsOf(cost),
  }
}

export const costRow = (world: World, cost: Cost): CostRow => ({ ...ownFields(cost), ...applicationFields(world, cost) })

/** What its application brings into a claim, only the lists tell. */
export function costDetail(world: World, cost: Cost): CostDetail {
  const own = ownFields(cost)
  const { ApplySerialNo, ApplyBillType = 0 } = applicationFields(world, cost)
  const records = recordsWithIds(world, cost.owner, cost.source, cost.recordIds)
  return {
    ...own,
    ...cost.fields,
    Id: cost.id,
    CostTypeId: own.CostType,
    CostTypeName: cost.category?.Name ?? '',
    ExplicitypeName: cost.category?.ExplicitypeName,
    ApplySerialNo,
    ApplyType: ApplyBillType,
    Invoices: cost.invoices,
    OtherImages: cost.images,
    Buttons: cost.state === 'removed' ? [{ Key: costButtonKeys.delete, Value: '删除' }, { Key: costButtonKeys.restore, Value: '恢复' }] : [],
    ...cost.source === costSourceTypes.subsidy && { MissionAllowanceList: records },
    ...cost.source === costSourceTypes.mileage && { MileageAllowanceList: records },
  }
}
