import { computed, ref } from 'vue'

/** "添加常用" of an order's page: it is off while the entry is on its way, and once it stands. */
export function oftenUsedButton(standsAlready = () => false) {
  const oftenButtonDisabled = ref(false)
  const isAdding = ref(false)

  async function follow(adding: Promise<unknown>) {
    isAdding.value = true
    await adding.finally(() => (isAdding.value = false))
    oftenButtonDisabled.value = true
  }

  const button = computed(() => {
    const stands = oftenButtonDisabled.value || standsAlready()
    return { label: stands ? '已添加常用' : '添加常用', icon: 'icon-[tabler--circle-plus]', disabled: stands || isAdding.value }
  })

  return { button, oftenButtonDisabled, follow }
}
