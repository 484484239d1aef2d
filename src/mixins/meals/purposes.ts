import { computed, reactive, toRefs } from 'vue'
import { showModal } from '@/kit/dialogs'
import { mealUses } from '@/common/endpoints/meals/takeout'
import { GetSettings, type Settings } from '@/common/settings'

const purposes = [
  { Key: mealUses.overtime, Text: '加班', permission: 'IsPermittedUseWork' },
  { Key: mealUses.trip, Text: '出差', permission: 'IsPermittedUse' },
  { Key: mealUses.other, Text: '其它', permission: 'IsPermittedUseTemp' },
] as const

/** What a business meal is ordered for. No purpose is permitted before `initMethod`. */
export function purposesMixin(refusalTitle: string) {
  const state = reactive({ useTypeKey: mealUses.overtime, useReason: '', permitted: null as Settings['takeoutPeritted'] })

  const useTypes = computed(() => purposes.map(({ Key, Text, permission }) => {
    const isUsed = !!state.permitted?.[permission]
    return { Key, Text, isUsed, isCheck: isUsed && Key === state.useTypeKey }
  }))
  const isOther = computed(() => state.useTypeKey === mealUses.other)

  function initMethod() {
    state.permitted = GetSettings().takeoutPeritted
    if (useTypes.value.some(({ isCheck }) => isCheck)) return
    state.useTypeKey = useTypes.value.find(({ isUsed }) => isUsed)?.Key ?? state.useTypeKey
  }

  function checkUseType({ Key, Text, isUsed }: typeof useTypes.value[number]) {
    if (isUsed) state.useTypeKey = Key
    else if (state.permitted) void showModal({ title: refusalTitle, content: `根据贵司的差旅标准，您目前不能使用${Text}外卖功能` })
  }

  return reactive({
    ...toRefs(state),
    useTypes,
    isOther,
    isOnTrip: computed(() => state.useTypeKey === mealUses.trip),
    hasUseTypeSelect: computed(() => useTypes.value.some(({ isUsed }) => isUsed)),
    reason: () => isOther.value ? state.useReason : `${purposes.find(({ Key }) => Key === state.useTypeKey)?.Text}:`,
    initMethod,
    checkUseType,
  })
}
