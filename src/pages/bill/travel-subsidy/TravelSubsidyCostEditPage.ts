import { computed, reactive, toRefs } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type AllowanceRecord, costSourceTypes } from '@/common/endpoints/bills/costs'
import type { Invoice } from '@/common/endpoints/bills/invoices'
import { SelMileageById } from '@/common/endpoints/car/mileage'
import { detailTravelSubsidyApi } from '@/common/endpoints/subsidies/subsidies'
import { askUnchanged, followChanges } from '@/common/orderNews'
import { $request } from '@/common/request'
import { uploadedPictures } from '@/common/upload'
import { sumYuan, toFen } from '@/common/utils/money'
import { chosenAllowances, type WantedAllowances } from '@/mixins/accountBook/allowanceHandOver'
import { serverButtonsMixin } from '@/mixins/accountBook/costButtons'
import { silentCostCenterMixin } from '@/mixins/accountBook/costCenter'
import { type CostAction, type CostEditor, costEditorMixin, noCategory } from '@/mixins/accountBook/costEditor'
import { recognitionPage } from '@/mixins/accountBook/invoiceHandOver'
import { membersCostModule } from '@/mixins/accountBook/modules'
import { useEntries } from '@/mixins/common/entries'
import { passes } from '@/mixins/orderForm/passes'
import { askedRow, onAnswer, pickerPage } from '@/mixins/pickers/picker'

const subsidy = {
  title: '差补信息',
  choose: '+选择差补',
  category: '餐补费',
  amount: 'travelSubsidyAmount',
  records: 'MissionAllowanceList',
  picker: '/pages/bill/travel-subsidy/my-travel-subsidy',
  read: (recordId: string) => $request({ apiName: detailTravelSubsidyApi, params: { recordId }, config: { notNeedAbort: true } }),
  missing: '请选择差补内容',
} as const
const mileage = {
  title: '里程信息',
  choose: '+选择里程',
  category: '里程补贴',
  amount: 'allowanceAmount',
  records: 'MileageAllowanceList',
  picker: '/pages/scgy/list',
  read: (mileageId: string) => $request({ apiName: SelMileageById, params: { mileageId }, config: { notNeedAbort: true } }),
  missing: '请选择里程内容',
} as const

const actionsFrom: Partial<Record<string, CostAction[]>> = { index: ['saveCost'], bill: ['deleteCost', 'saveCost'] }
const claims = { travel: 4, daily: 5 }

const tripOf = ({ tripApplyId }: AllowanceRecord) => (String(tripApplyId) !== '0' && tripApplyId) || 0

/** A cost whose amount comes from subsidy or mileage records, in either module. */
export function TravelSubsidyCostEditPage() {
  const { query } = usePage()
  const module = membersCostModule()
  const costCenter = silentCostCenterMixin()
  const state = reactive({
    source: Number(query.resourceType) || costSourceTypes.subsidy as number,
    records: [] as AllowanceRecord[],
    /** Those that the cost has on the service. The picker no longer lists them. */
    savedRecords: [] as AllowanceRecord[],
  })
  const isMileage = computed(() => state.source === costSourceTypes.mileage)
  const kind = computed(() => isMileage.value ? mileage : subsidy)
  const recordIds = () => state.records.map(({ id }) => id)
  const isSaved = (id: AllowanceRecord['id']) => state.savedRecords.some(saved => isSameId(saved.id, id))

  const applicationNo = computed((): string => {
    const [first] = state.records
    return String((first && (first.billSerialNo || tripOf(first))) || editor.formData?.ApplySerialNo || '')
  })
  const invoicesCover = (): boolean => !editor.identifyList.length
    || toFen(sumYuan(...editor.identifyList.map(({ TotalAmount }) => TotalAmount))) >= toFen(editor.PayAmount)

  const editor: CostEditor = costEditorMixin({
    module,
    loadsCategories: true,
    beside: costCenter.load,
    keyOf: id => id ? { CostId: id, Id: id } : {},
    actions: actionsFrom[query.from ?? ''] ?? ['saveToReimbursement', 'saveCost'],
    replacedByBookFrom: 'detail',
    take(cost) {
      state.source = cost.SourceType
      state.records = state.savedRecords = cost[kind.value.records] ?? []
      editor.CostSource = cost.CostSource || editor.CostSource
    },
    check: () => passes(state.records.length, kind.value.missing)
      && passes(category.value || !ofKind.value.length, noCategory, '费用类别')
      && passes(editor.PayDate, '请选择支付日期', '支付日期')
      && passes(!isMileage.value || invoicesCover(), '发票总金额必须大于等于费用金额', '发票'),
    // The name of his own is that of today.
    commitment: () => ({ 费用类别: editor.CostType ? undefined : categoryName.value }),
    renew: () => readAmounts(recordIds()),
    params: () => ({
      CostType: category.value,
      ...module.isNew && { CostTypeId: category.value },
      CostTypeName: categoryName.value,
      ApplyBillType: editor.formData?.ApplyType ?? 0,
      ApplyBillSerialNo: applicationNo.value || 0,
      CostCenter: costCenter.sent(),
      SourceType: state.source,
      MissionAllowanceIds: recordIds(),
      MileageAllowanceIds: recordIds(),
    }),
    entry({ CostList }) {
      const { CostCenter: Name = '', CostCenterId: Id = 0, CostCenterType: Type = 0 } = CostList?.[0] ?? {}
      state.savedRecords = state.records
      return {
        // A mileage record knows its application by another number than the bills do.
        ApplySerialNo: CostList?.[0]?.ApplySerialNo || applicationNo.value,
        ApplyCostCenter: { Name, Id, Type },
        CostType: category.value,
        CostTypeName: categoryName.value,
        InvoiceDesc: categoryName.value,
        SourceType: costSourceTypes.subsidy,
      }
    },
  })

  const ofKind = computed(() => editor.categories.filter(({ SourceType }) => SourceType === state.source))
  /** His own, or the only one of its kind. */
  const category = computed((): number => editor.CostType || (ofKind.value.length === 1 && ofKind.value[0]!.Id) || 0)
  /** A saved cost may hold a former name. */
  const categoryName = computed((): string =>
    ofKind.value.find(({ Id }) => isSameId(Id, category.value))?.Name || (editor.CostType && editor.CostTypeName) || kind.value.category)

  function setRecords(records: AllowanceRecord[]) {
    state.records = records
    editor.PayAmount = sumYuan(...records.map(record => record[kind.value.amount])).toFixed(2)
  }

  /** Their amounts as the service has them: a record may be corrected after it was chosen. What is saved keeps that of then. */
  async function readAmounts(ids: AllowanceRecord['id'][]) {
    const { amount, read } = kind.value
    const asked = ids.filter(id => !isSaved(id))
    const now = new Map(await askUnchanged(() => Promise.all(asked.map(async (id) => {
      const { data } = await read(String(id))
      return [id, (data as AllowanceRecord | null)?.[amount]] as const
    }))))
    if (now.size) setRecords(state.records.map(record => now.has(record.id) ? { ...record, [amount]: now.get(record.id) } : record))
  }

  /** Those that he has looked at, and may have corrected there. */
  const opened = new Set<AllowanceRecord['id']>()
  // Saving reads them anyway.
  const follow = followChanges(() => follow(() => readAmounts(recordIds().filter(id => opened.has(id)))).catch(() => {}), true)

  const entries = useEntries()
  entries.keep(state, 'source', 'records')
  entries.keepAs('opened', () => [...opened], (ids) => {
    ids.forEach(id => opened.add(id))
    void readAmounts(ids).catch(() => {})
  })
  const openRecognition = pickerPage<Invoice[]>(recognitionPage, 'photographed', (invoices) => {
    // He may have photographed one again.
    const isHeld = (id: Invoice['InvoiceId']) => editor.identifyList.some(({ InvoiceId }) => isSameId(InvoiceId, id))
    editor.identifyList.push(...invoices.filter(({ InvoiceId }) => !InvoiceId || !isHeld(InvoiceId)))
  })
  const begun = chosenAllowances.take()
  if (begun) {
    state.source = begun.type
    setRecords(begun.list)
  }
  onAnswer<AllowanceRecord[]>('allowances', chosen =>
    setRecords([...state.savedRecords.filter(({ id }) => !chosen.some(record => isSameId(record.id, id))), ...chosen]))

  function chooseRecords() {
    const travelBillNo = state.records.map(record => record.travelOrderNo || tripOf(record)).find(Boolean) ?? 0
    const idList = recordIds().filter(id => !isSaved(id))
    const current: WantedAllowances = { idList, costId: editor.costId || null, travelBillNo }
    askedRow.give({ row: 'allowances', current }, () => navigateTo(kind.value.picker))
  }

  function openRecord({ id }: AllowanceRecord) {
    opened.add(id)
    if (isMileage.value) navigateTo('/pages/scgy/detail', { mileageId: id, from: 'cost-edit' })
    else navigateTo('/pages/bill/travel-subsidy/detail', { id, from: 'cost-edit' })
  }

  return reactive({
    ...toRefs(editor),
    ...toRefs(state),
    ...serverButtonsMixin(() => editor.formData),
    kind,
    isMileage,
    isReadOnly: computed(() => query.islookdetail === '1' || !!Number(editor.formData?.Status?.Key)),
    categoryName,
    options: computed(() => [{ Id: 0, Name: '请选择费用类型' }, ...ofKind.value]),
    /** The claim that "保存并报销" offers; 0 for both. */
    billType: computed(() => isMileage.value ? (applicationNo.value ? claims.travel : claims.daily) : 0),
    chooseRecords,
    openRecord,
    recogniseInvoice: (pictures: string[]) =>
      uploadedPictures.give(pictures, () => openRecognition(undefined, { from: 'edit-cost', useInvoice: 1 })),
  })
}
