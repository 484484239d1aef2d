import { compensationBusinessId, costBillBusinessId, scgyBusinessId } from '../../../src/common/endpoints/enterprise/config'
import type { CustomerIndexReply } from '../../../src/common/endpoints/member/customerIndex'
import type { PointsOpenStatus } from '../../../src/common/endpoints/points/points'
import { worldPart } from '../../machinery/world'

/** How the app presents itself to an enterprise's members. */
export const editions = {
  /** The hotel group's. */
  veldra: {
    agentAppName: 'Norvant',
    agentLogoDist: 'veldra',
    agentName: 'Veldra酒店集团',
    agentPlatId: '1004',
    apiUrl: '',
    hostUrl: '',
    integralLogoUrl: '',
    platId: '1083',
    servicePhone: '400-000-1004',
    filingInfo: '本地试用，无备案',
    serviceType: 2,
  },
  /** The travel agency's own. */
  korbin: {
    agentAppName: 'Norvant',
    agentLogoDist: 'korbin',
    agentName: 'Norvant商旅',
    agentPlatId: '',
    apiUrl: '',
    hostUrl: '',
    integralLogoUrl: '',
    platId: '1020',
    servicePhone: '400-000-1020',
    filingInfo: '本地试用，无备案',
    serviceType: 1,
  },
}

type EnterpriseIndex = CustomerIndexReply['Data']['Enterprise']

export interface Enterprise {
  edition: keyof typeof editions
  index: EnterpriseIndex
  points: PointsOpenStatus
  /** The enterprise's switches, by `ConfigType`. */
  configs: Record<number, string>
  /** Ids of the modules that it has open. */
  modules: number[]
  /** Company payment by Alipay: no contract, open to the members, or under contract but the members are not invited. */
  alipay: 'none' | 'open' | 'uninvited'
  department: string
}

const pointsClosed: PointsOpenStatus = {
  IsOpenBonusPoints: 0,
  BonusPointsEnterpriseStatus: 0,
  BonusPointsUseCarLimited: 0,
  IsOpenBounusMall: false,
}
const pointsOpen: PointsOpenStatus = {
  IsOpenBonusPoints: 1,
  BonusPointsEnterpriseStatus: 4,
  BonusPointsUseCarLimited: 500,
  IsOpenBounusMall: true,
}

/** Memberships of Ctrip and Huazhu. */
const CanSupplierMemberContrasts = [2, 10]
  .map(SupplierType => ({ SupplierType, CanSupplierMemberContrast: true, IsSupportBindingMember: true }))

export function enterprise(
  EnterpriseId: number,
  EnterpriseName: string,
  own: Pick<Enterprise, 'edition'> & Partial<Enterprise>,
): Enterprise {
  return {
    index: {
      EnterpriseId,
      EnterpriseName,
      IsCanValidateBill: true,
      AccountBalance: 86420,
      DebitType: 1,
      IsUserNewExpense: true,
      CanSupplierMemberContrasts,
    },
    points: { ...pointsClosed },
    configs: {},
    modules: [costBillBusinessId, compensationBusinessId, scgyBusinessId],
    alipay: 'open',
    department: '产品部',
    ...own,
  }
}

const withClassicExpenses = (own: Enterprise): Enterprise => ({ ...own, index: { ...own.index, IsUserNewExpense: false } })

export const enterprisesOf = worldPart(() => ({
  jiangpan: enterprise(1001, '江畔科技有限公司', {
    edition: 'veldra',
    configs: { 19: '2,3', 44: '1', 141: '1', 170: '/agreement/own-car', 188: '1' },
  }),
  yunqi: enterprise(1002, '云栖设计有限公司', {
    edition: 'korbin',
    points: { ...pointsOpen },
    configs: { 19: '2,3', 73: '1', 143: '1', 150: '2', 187: '1' },
    alipay: 'uninvited',
    department: '设计部',
  }),
  changning: enterprise(1003, '长宁贸易有限公司', { edition: 'korbin', modules: [], alipay: 'none', department: '采购部' }),
  lanshan: enterprise(1005, '岚山咨询有限公司', { edition: 'veldra', points: { ...pointsOpen }, department: '咨询部' }),
  beichen: enterprise(1006, '北辰工程有限公司', {
    edition: 'veldra',
    points: { ...pointsOpen, IsOpenBounusMall: false },
    modules: [],
    department: '工程部',
  }),
  /** The hotel group's own, for which its sales staff works. */
  veldra: enterprise(1004, 'Veldra酒店集团', { edition: 'veldra', department: '销售部' }),
  songling: withClassicExpenses(enterprise(1015, '松岭机械有限公司', { edition: 'korbin', configs: { 19: '3', 73: '1' }, department: '工程部' })),
  /** With points, since only that My page leads to the electronic invoices. */
  haitang: enterprise(1011, '海棠传媒有限公司', { edition: 'veldra', points: { ...pointsOpen }, department: '财务部' }),
  xinghe: enterprise(1012, '星河会展有限公司', { edition: 'veldra', department: '财务部' }),
  yuanfan: enterprise(1013, '远帆物流有限公司', { edition: 'korbin', department: '财务部' }),
  /** Books through its finance system. */
  qinghe: enterprise(1021, '青禾建设有限公司', { edition: 'korbin', configs: { 64: '1' }, modules: [], department: '项目部' }),
  /** Points bring the home with all tools, and only the classic module's inbox opens travel applications. */
  tinglan: withClassicExpenses(enterprise(1031, '听澜软件有限公司', {
    edition: 'korbin',
    points: { ...pointsOpen },
    configs: { 19: '2', 73: '1' },
  })),
  quvex: enterprise(1219, '渠道-Quvex', { edition: 'veldra' }),
}))
export type Enterprises = ReturnType<typeof enterprisesOf>
