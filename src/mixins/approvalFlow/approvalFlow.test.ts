import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { setUpAs } from '@/kit/pageLife'
import { type ApprovalLevel, GetApprovalAuditorList, GetMyApprovaler, noApproverFound } from '@/common/endpoints/approval/flow'
import { approvalLevelsFor } from '../../../service/subjects/approvalFlows/flows'
import type { Member } from '../../../service/subjects/members/members'
import { ok, refuse, startService } from '../../../service/testing'
import { approvalFlowMixin, type ApprovalProps } from './approvalFlow'
import { chosenApprover, openLevel } from './handOver'
import { ownApprovers } from './ownApprovers'

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
})

async function open(props: ApprovalProps, look?: 'ApprovalProcess') {
  const flow = openPage(() => {
    const flow = approvalFlowMixin(() => props, look)
    ownApprovers(flow)
    return flow
  })
  await flow.settled()
  return flow
}
const creating = (departmentId: number) => reactive({ isCreated: true, approvalOrderType: 1, checkParam: { departmentId } })

test('the submitter chooses the approver of each level that is his to choose, and the service takes them', async () => {
  service.withoutGaps()
  const flow = await open(creating(13))
  async function choose(level: number, candidate?: number) {
    flow.selectApprovaler(flow.nodes![level - 1]!)
    const { designatedPersons, AuditLevel } = setUpAs(currentPage()!, openLevel.take)!
    const AuditorId = designatedPersons[candidate ?? -1]
    if (AuditorId) chosenApprover.give({ AuditLevel, AuditorId, AuditorName: '某人', AuditorMobile: '' })
    navigateBack()
    await flow.fire('show')
  }
  await choose(1, 0)
  await choose(2)
  expect([flow.getApprovalerList(), dialogs.toast]).toEqual([null, undefined])
  expect([flow.getApprovalerList(true), dialogs.toast?.title]).toEqual([null, '请选择第（2）级审批人'])
  const ApprovalerInfos = { TravelApprovalerNotifiers: flow.nodes as ApprovalLevel[] }
  expect(approvalLevelsFor(service.world, member, { DepartmentId: 13, ApprovalerInfos })).toHaveProperty('refusal')

  await choose(2, 2)
  expect(approvalLevelsFor(service.world, member, { DepartmentId: 13, ApprovalerInfos: flow.getApprovalerList() }))
    .toMatchObject({ levels: [{ approver: { name: '林晓' } }, { approver: { name: '沈青' } }] })
})

test('no approvers go out while their request is pending or has failed', async () => {
  const props = creating(0)
  const flow = await open(props)
  expect([flow.notice, flow.getApprovalerList()]).toEqual(['填写必要信息后，流程将自动显示', {}])

  const arrive = service.slow(GetMyApprovaler.address)
  props.checkParam.departmentId = 14
  expect(flow.getApprovalerList()).toBeNull()
  await nextTick()
  service.failNext(GetMyApprovaler.address)
  props.checkParam.departmentId = 11
  await flow.settled()
  arrive()
  expect([flow.notice, flow.inited, flow.getApprovalerList(true)]).toEqual(['审批流程加载失败：网络异常，请检查网络', false, null])

  await vi.waitUntil(() => flow.inited)
  expect(flow.nodes).toMatchObject([{ AuditorName: '林晓', AuditType: 1 }, { AuditorName: '顾远', AuditType: 2 }])
  expect(flow.getApprovalerList()).toMatchObject({ TravelApprovalerNotifiers: [{ AuditorName: '林晓' }] })

  // A refusal is an answer: the service finds them by itself.
  service.answerNext(GetMyApprovaler.address, refuse('暂无权限'))
  props.checkParam.departmentId = 14
  await flow.settled()
  expect([flow.notice, flow.getApprovalerList(true)]).toEqual(['审批流程加载失败：暂无权限', {}])
})

test('a late reply for an earlier department does not replace the approvers', async () => {
  const props = creating(0)
  const flow = await open(props)
  const arrive = service.slow(GetMyApprovaler.address)
  props.checkParam.departmentId = 14
  const late = flow.settled()
  props.checkParam.departmentId = 11
  await flow.settled()
  arrive()
  await late
  expect(flow.nodes).toMatchObject([{ AuditorName: '林晓' }, { AuditorName: '顾远' }])
  expect(flow.getApprovalerList()).toMatchObject({ TravelApprovalerNotifiers: [{ AuditorName: '林晓' }] })
})

test('no flow, nobody set up, and no approver found', async () => {
  expect((await open(creating(14))).notice).toBe('无需审批')
  service.answerNext(GetMyApprovaler.address, ok({ AuditType: -1 }))
  expect((await open(creating(11))).notice).toBe('未找到审批人，请联系管理员配置')
  expect((await open(creating(15), 'ApprovalProcess')).getApprovalerList()).not.toBeNull()
  expect([(await open(creating(15))).getApprovalerList(), dialogs.toast?.title]).toEqual([null, noApproverFound])
})

test('levels count as approval though the reply says none; level 0 only carries copies', async () => {
  const TravelNotifiers = [{ Notifiers: [{ AuditorName: '甲' }, { AuditorName: '乙' }] }, {}]
  service.answerNext(GetMyApprovaler.address, ok({ AuditType: 0, TravelApprovalerNotifiers: [{ AuditLevel: 0, TravelNotifiers }] }))
  expect(await open(creating(11))).toMatchObject({ notice: '', nodes: [{ AuditorName: '甲,乙' }, { AuditorName: '' }] })
})

test('the record of an order follows its status, ends with a revocation, and a failure is not "no approval"', async () => {
  const props = reactive<ApprovalProps>({ billNo: 'H20260004', StartUser: '陈一鸣', UpdateTime: '03-16 10:00' })
  const flow = await open(props)
  expect(flow.nodes![0]).toMatchObject({ AuditorName: '林晓', AuditorStatus: 0, AuditorPhone: '13800000002' })
  props.Status = '10'
  await flow.settled()
  expect(flow.nodes!.at(-1)).toMatchObject({ AuditorName: '陈一鸣', AuditorStatusDesc: '撤销' })

  service.failNext(GetApprovalAuditorList.address)
  props.updateCount = 1
  await flow.settled()
  expect(flow.notice).toBe('审批流程加载失败：网络异常，请检查网络')
  expect((await open({ billNo: 'without a flow' })).notice).toBe('无需审批')
})
